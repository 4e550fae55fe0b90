// Somebody who never leaves the older town: an hour a day, through its lessons and on with all that it has.
#pragma once

#include "tools/balance/player.h"

// How he stands in the evening.
struct TownDay {
    int64_t stage = 0, eliteStage = 0;  // the keys of those that he comes to next
    int64_t strength = 0, roleLevel = 0;
    Ledger ledger;
};

class Townsman {
public:
    Townsman(int seed, bool pays, const std::string& folder, int length);  // whether he spends his pocket money
    const TownDay& playDay();
    // A sentence if there are more than a few days without a new stage or more strength.
    std::vector<std::string> standsStill() const;

    const double firstMidnight;
    Player player;
    std::vector<TownDay> days;

private:
    void visit(double begins);
    void grow();

    const bool pays;
};
