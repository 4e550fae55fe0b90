// Where the figures of a fight are seen, and how large. The rules crowd a side into two piles, the upper one at the
// horizon; on the screen it forms two ranks, and each steps back where he would hide a comrade's head.
#pragma once

#include "battle/rules/world.h"

// A soldier of the country war: he stands in a row of his army.
bool standsInRanks(const Card& card);
double figureScale(const Card& card);  // points of the field for one of his skeleton's; the fuller, the smaller
double sizeAt(const Card& card, double ground);  // the part of it that is left so far back

class Staging {
public:
    void update(const GameScene& world, double seconds);
    void clear() { seats.clear(); }  // with a new round

    // From the place that the rules know to the one that is seen.
    Vec2 shift(const Role& role) const;
    // The same for what flies or bursts there: it goes with the figures that are nearest.
    Vec2 shiftNear(Vec2 place) const;

private:
    struct Seat {
        const Card* card;
        Vec2 shift = {};
        double lane = 0, aside = 0;
        double behind = 0;  // the further from the enemy he set out, the more
        double lain = 0;    // seconds since the figure fell
        bool holdsPlace() const;
    };
    void seat(const GameScene& world, const Card& card);
    double closingIn(const Card& card) const;
    void makeRoom(int side, double seconds);

    std::vector<Seat> seats;
};
