// Each goal of an event that ends: the first days' goals and their race, festivals, spending, welfare, the world boss.
#pragma once

#include "tools/balance/player.h"

struct EventGoal {
    std::string name;
    int lastDay;                         // on which it still counts
    std::function<bool(Player&)> reach;  // claims it, where it can be claimed
    int reachedOn = 0;                   // the first day, 0 for never
};

struct EventGoals {
    EventGoals();
    void claim(Player& player, int day);

    std::vector<EventGoal> goals;
};
