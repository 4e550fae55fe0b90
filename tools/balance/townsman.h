// Simulates a player who plays only in the older town, an hour a day.
#pragma once

#include "tools/balance/player.h"

// The player's progress at the end of a day.
struct TownDay {
    int64_t stage = 0, eliteStage = 0;  // the keys of the next normal and the next elite stage
    int64_t strength = 0, roleLevel = 0;
    Ledger ledger;
};

class Townsman {
public:
    // `pays`: whether the player spends pocket money.
    Townsman(int seed, bool pays, const std::string& folder, int length);
    const TownDay& playDay();
    // Returns a sentence if too many days brought neither a new stage nor clearly more strength.
    std::vector<std::string> standsStill() const;

    const double firstMidnight;
    Player player;
    std::vector<TownDay> days;

private:
    void visit(double begins);
    void grow();

    const bool pays;
};
