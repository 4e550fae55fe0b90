// What many windows of the match-3 mode show alike: prices, rewards, targets, players.
#pragma once

#include "engine/widgets.h"
#include "host/value.h"
#include "puzzle/map/fly_outs.h"
#include "puzzle/rankings.h"
#include "puzzle/rules/board.h"
#include "runtime/reward_table.h"

namespace puzzle {

std::string nameOfLevel(int64_t wayPoint);  // "第23关", or an activity's name

// For rich labels.
std::string inDiamonds(int64_t amount);
std::string inCoins(int64_t amount);
// If he hasn't so many, the diamond store opens.
bool affordsDiamonds(int64_t price);
// If more energy would be of no use, he is told so.
bool needsEnergy();

std::vector<Reward> rewardsIn(const Value& rewardTab);
void showReward(Plate& plate, const Reward& reward);  // without a number for the count 0
// Each of these fills an empty node with a row, around its origin.
void showRewards(Node& row, const std::vector<Reward>& rewards, double side = 34);
void showTargets(Node& row, const std::vector<Target>& targets, int64_t scoreOtherwise);

void showGains(const Value& answer, std::function<void()> done = {});  // its `rewardTab` flies off

// Into the members `face`, `name` and `vip`.
void showPlayer(Node& node, int64_t id, const std::string& name, int64_t face, int64_t vip);
void showVipBadge(Node& node, int64_t vip);
void showRanked(Node& node, const Ranked& one, size_t place);  // also `place`, `score` and `own`

}  // namespace puzzle
