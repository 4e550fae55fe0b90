// The world boss: his figure above what is left of him, the best three, and the way into his fight.
#pragma once

#include "engine/widgets.h"
#include "host/value.h"
#include "modes/challenges/world_boss_rules.h"

// `news` is what the server says about him.
void SMGui0515Init(const Value& news);

// ---- The windows that it opens; they show the standing that it has taken.
void SMGui0515_02();            // the ranking and its rewards (world_boss_ranking.cpp)
void SMGui0515_05();            // rewards for damage (world_boss_rewards.cpp)
void SMGui0515_08();            // rewards for coming and for fighting (world_boss_sign.cpp)
void showBossSignDay(int day);  // what one of its seven days gives

void showWorldBossHp(Progress& bar, int64_t hp);
// The members `which` and `hp`: his level and number, and his bar.
void showWorldBossHead(Node& window);
