// The star chests of a chapter and the boxes beside its stages: their state, contents and windows.
#pragma once

#include "modes/campaign/campaign_rules.h"
#include "runtime/reward_table.h"

std::string starChestPicture(int chest);  // the picture of a star chest; `chest` is 1 to 3
StageBoxState starChestState(int64_t mode, int64_t chapter, int chest);
std::vector<Reward> stageBoxRewards(int64_t mission);  // the rewards in a stage's box; empty if the stage has no box
StageBoxState stageBoxState(int64_t mission);
bool hasRewardToClaim(int64_t mode, int64_t firstChapter, int64_t lastChapter);

void showStarChestTip(int64_t mode, int64_t chapter, int chest);
void showStageBoxTip(int64_t mission);
