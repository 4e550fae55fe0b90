// The field before a besieged city: attackers and defenders stand in three ranks each, two files to a rank, come and
// go, and meet in pairs.
#pragma once

#include "engine/figure.h"
#include "host/value.h"

// Behind the soldiers: each side's tent, and its general.
NodePtr makeSiegeCamps(int attackingCamp, int holdingCamp);

class SiegeField : public Node {
public:
    static constexpr double FIGHT_BEGINS = 3.2;  // seconds after a pair has set out

    SiegeField(int attackingCamp, int holdingCamp);

    // `reply` is the answer to `prepareToAttack`.
    void layoutPartyWalkers(const Value& reply, int64_t garrison);
    // Friends are the attackers.
    void joinAttackPartyAnimation(bool isFriend, int64_t playerId);
    void leaveAttackPartyAnimation(bool isFriend, int64_t playerId);
    void goFightAnimation(int64_t attacker, int64_t defender);
    void fightResultAnimation(int64_t attacker, bool finished);  // `finished`: the defender has lost

private:
    using Soldier = std::shared_ptr<Figure>;
    struct Side {
        int camp;
        double facing;  // 1 to the right, -1 to the left
        double frontX, fightX, outsideX;
        struct Taken {
            int64_t playerId;
            Soldier soldier;
        };
        std::map<int, Taken> slots = {};  // 1 to 30, from the front rank's far end

        Vec2 placeOf(int slot) const;
        int slotOf(int64_t playerId) const;  // 0 for none
        int freeSlot() const;                // by chance, in the foremost rank that has one; 0 for none
    };
    struct Fighter {
        Soldier soldier;
        int slot;  // 0 for one who has none to return to
    };

    Soldier enlist(const Side& side, Vec2 place);
    void fillSide(Side& side, const Value& players, size_t count);
    Fighter stepForward(Side& side, int64_t playerId, double y);

    Side attackers, defenders;
    std::map<int64_t, std::pair<Fighter, Fighter>> fights;  // by attacker
};
