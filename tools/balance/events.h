// The goals of all events that end: the first days' goals and their race, festivals, spending, welfare, the world boss.
#pragma once

#include "tools/balance/player.h"

// What a goal asks for that he would save up for, if he wanted it.
enum class Savings { NONE, DIAMONDS, POCKET_MONEY, CROSSING_STONES };

struct EventGoal {
    std::string name;
    int lastDay;                         // on which it still counts
    std::function<bool(Player&)> reach;  // claims it, where it can be claimed
    Savings savings = Savings::NONE;
    int64_t need = 0;   // of them
    int reachedOn = 0;  // the first day, 0 for never
};

struct EventGoals {
    EventGoals();
    void claim(Player& player, int day);
    // The day on which it comes to who saves for it, by what he has earned in these days. None if saving doesn't help.
    static std::optional<int> comesOn(const EventGoal& goal, const Ledger& ledger, size_t days);

    std::vector<EventGoal> goals;
};
