// The base class of both windows that show a fight's result: a banner falls onto a sheet, and the rewards appear there
// one after another.
#pragma once

#include "host/value.h"
#include "ui/view.h"

// A reward in the form in which the server's answers list it.
struct FightReward {
    enum Kind { PIECE = 2, GOODS, MONEY, GOLD, MARCH_COIN = 7, PVP_COIN = 9 };
    int64_t kind = 0, id = 0, count = 0;
    bool operator==(const FightReward&) const = default;
};
// Reads a list of [kind, id, count]. Rewards that occur several times are added up at their first position.
std::vector<FightReward> mergedRewards(const Value& triples);

// The base class of a result window. Its layout needs the members `result`, `head`, `sheet` and `sections`, which has a
// member `rewards`.
class FightResult : public View {
protected:
    FightResult(const std::string& layout, const std::string& stackName, bool canClose);

    // Shows the rewards, the first six one after another, beginning after `from` seconds. Returns their cells.
    std::vector<std::shared_ptr<Layout>> dealRewards(const std::vector<FightReward>& rewards, double from);
    // Called last: makes the sheet as high as its visible sections, and lets the banner fall.
    void present(bool won, const std::string& title = "");

    // Adds a cell to a centred row. It is cell `n` of `count`, counted from 0.
    static void addToRow(Node& section, const NodePtr& cell, size_t n, size_t count);
};
