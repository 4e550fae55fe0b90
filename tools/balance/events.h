// The goals of all events that end: the first days' goals and their strength race, festivals, spending, welfare and the
// world boss. The balance program notes when its player reaches each.
#pragma once

#include "tools/balance/player.h"

// The currencies and goods that a simulated player can save up to reach a goal.
enum class Savings { NONE, DIAMONDS, POCKET_MONEY, CROSSING_STONES };

struct EventGoal {
    std::string name;
    int lastDay;  // the last day on which the goal can be reached
    // True if the player has reached the goal; also claims its reward, where there is one to claim.
    std::function<bool(Player&)> reach;
    Savings savings = Savings::NONE;
    int64_t need = 0;   // how much the player needs of the thing that `savings` names
    int reachedOn = 0;  // the day on which the player reached the goal, or 0
};

struct EventGoals {
    EventGoals();
    void claim(Player& player, int day);
    // The day on which the player would have reached a goal by saving for it, with the income that the ledger shows for
    // `days` days. None if saving doesn't help.
    static std::optional<int> comesOn(const EventGoal& goal, const Ledger& ledger, size_t days);

    std::vector<EventGoal> goals;
};
