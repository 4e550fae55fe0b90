// The field before a besieged city. Attackers and defenders stand in three ranks each, with two rows per rank. They
// arrive, leave, and fight in pairs.
#pragma once

#include "engine/figure.h"
#include "host/value.h"

// Creates what stands behind the soldiers: each side's tent and general.
NodePtr makeSiegeCamps(int attackingCamp, int holdingCamp);

class SiegeField : public Node {
public:
    static constexpr double FIGHT_BEGINS = 3.2;  // seconds from the start of a pair's walk to their fight

    SiegeField(int attackingCamp, int holdingCamp);

    // Places the soldiers of all players in the siege. `reply` is the server's answer to `prepareToAttack`.
    void layoutPartyWalkers(const Value& reply, int64_t garrison);
    // Shows how a player joins the siege or leaves it. `isFriend` is true for the attackers' side.
    void joinAttackPartyAnimation(bool isFriend, int64_t playerId);
    void leaveAttackPartyAnimation(bool isFriend, int64_t playerId);
    void goFightAnimation(int64_t attacker, int64_t defender);
    // Shows the end of a fight; `finished` means that the defender has lost.
    void fightResultAnimation(int64_t attacker, bool finished);

private:
    using Soldier = std::shared_ptr<Figure>;
    struct Side {
        int camp;
        double facing;  // direction that the side looks in: 1 right, -1 left
        double frontX, fightX, outsideX;
        struct Taken {
            int64_t playerId;
            Soldier soldier;
        };
        std::map<int, Taken> slots = {};  // the occupied slots, 1 to 30, beginning at the far end of the front rank

        Vec2 placeOf(int slot) const;
        int slotOf(int64_t playerId) const;  // the player's slot; 0 if there is none
        int freeSlot() const;                // a random free slot in the foremost rank that has one; 0 if all are taken
    };
    struct Fighter {
        Soldier soldier;
        int slot;  // the slot in the ranks to which the soldier returns after the fight; 0 if there is none
    };

    Soldier enlist(const Side& side, Vec2 place);
    void fillSide(Side& side, const Value& players, size_t count);
    Fighter stepForward(Side& side, int64_t playerId, double y);

    Side attackers, defenders;
    std::map<int64_t, std::pair<Fighter, Fighter>> fights;  // fighting pairs by the attacker's id
};
