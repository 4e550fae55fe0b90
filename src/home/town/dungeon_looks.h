// Texts and pictures that the dungeons' screens share.
#pragma once

#include "engine/node.h"
#include "home/town/dungeon_record.h"
#include "runtime/reward_table.h"

const char* elementName(int chart);                      // the name of an element, such as "风"
const char* elementColour(int chart);                    // name of the element's colour, for text on dark ground
std::string dungeonTitle(const DungeonRecord& dungeon);  // a dungeon's level and name, such as "Lv.2:疾风谷"
std::string countdownText(int64_t seconds);              // a countdown: "01:02:05", or "02:05" for less than an hour

// Calls `showRewardCells`, and centres the cells that are used in their window.
void showCentredRewards(Node& window, const std::string& name, const std::vector<Reward>& rewards);
