// Decides where the figures of a fight are drawn, and how large. In the rules, the fighters of a side stand in two
// groups on top of each other. On the screen they form two ranks, and each fighter steps back where another one's head
// would be hidden.
#pragma once

#include "battle/rules/world.h"

// True for soldiers of the country war, who stand in the rows of their army.
bool standsInRanks(const Card& card);
double figureScale(const Card& card);            // the size of a figure; the more fighters there are, the smaller it is
double sizeAt(const Card& card, double ground);  // the factor by which a figure is smaller at that depth

class Staging {
public:
    void update(const GameScene& world, double seconds);
    void clear() { seats.clear(); }  // called when a new round begins

    // Returns the distance from a fighter's position in the rules to that on the screen.
    Vec2 shift(const Role& role) const;
    // Returns the distance from a place in the rules to that on the screen, for effects and projectiles. They move with
    // the nearest figures.
    Vec2 shiftNear(Vec2 place) const;

private:
    struct Seat {
        const Card* card;
        Vec2 shift = {};
        double lane = 0, aside = 0;
        double behind = 0;  // how far from the enemy the fighter started
        double lain = 0;    // seconds since the fighter fell
        bool holdsPlace() const;
    };
    void seat(const GameScene& world, const Card& card);
    double closingIn(const Card& card) const;
    void makeRoom(int side, double seconds);

    std::vector<Seat> seats;
};
