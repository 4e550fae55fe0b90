// What the screens of the home dungeons write and show alike.
#pragma once

#include "engine/node.h"
#include "home/town/dungeon_record.h"
#include "runtime/reward_table.h"

const char* elementName(int chart);                      // "风"
const char* elementColour(int chart);                    // of the palette, for words on dark
std::string dungeonTitle(const DungeonRecord& dungeon);  // "Lv.2:疾风谷"
std::string countdownText(int64_t seconds);              // "01:02:05" with all its hours, "02:05" below one

// `showRewardCells`, with those that are needed in the middle of their window.
void showCentredRewards(Node& window, const std::string& name, const std::vector<Reward>& rewards);
