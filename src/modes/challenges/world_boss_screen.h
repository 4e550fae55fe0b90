// The screen of the world boss: the figure with its remaining hit points, the best three players, and the button that
// starts a fight.
#pragma once

#include "engine/widgets.h"
#include "host/value.h"
#include "modes/challenges/world_boss_rules.h"

// Opens the screen. `news` is the server's data about the boss.
void SMGui0515Init(const Value& news);

// ---- The windows that the screen opens. They use the data that the screen has stored
void SMGui0515_02();            // opens the ranking and its rewards (world_boss_ranking.cpp)
void SMGui0515_05();            // opens the rewards for damage (world_boss_rewards.cpp)
void SMGui0515_08();            // opens the rewards for visits and fights (world_boss_sign.cpp)
void showBossSignDay(int day);  // shows the reward of one of the seven days

void showWorldBossHp(Progress& bar, int64_t hp);
// Fills the members `which` and `hp` with the boss's level, number and hit points.
void showWorldBossHead(Node& window);
