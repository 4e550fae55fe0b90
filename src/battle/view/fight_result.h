// What both results of a single fight share: a banner falls onto a sheet, on which the rewards are dealt out.
#pragma once

#include "host/value.h"
#include "ui/view.h"

// Something won, as the answers to a fight's report list it.
struct FightReward {
    enum Kind { PIECE = 2, GOODS, MONEY, GOLD, MARCH_COIN = 7, PVP_COIN = 9 };
    int64_t kind = 0, id = 0, count = 0;
    bool operator==(const FightReward&) const = default;
};
// From a list of [kind, id, count]. What comes twice is added up, in the place where it came first.
std::vector<FightReward> mergedRewards(const Value& triples);

// Its layout has the members `result`, `head`, `sheet` and `sections`, with `rewards` among these.
class FightResult : public View {
protected:
    FightResult(const std::string& layout, const std::string& stackName, bool canClose);

    // The first six come one after the other, from so many seconds on. Gives their cells.
    std::vector<std::shared_ptr<Layout>> dealRewards(const std::vector<FightReward>& rewards, double from);
    // Last of all: fits the sheet to the sections that show, and lets the banner fall.
    void present(bool won, const std::string& title = "");

    // The cell's place is the nth, from 0, of so many that stand in the middle of a section.
    static void addToRow(Node& section, const NodePtr& cell, size_t n, size_t count);
};
