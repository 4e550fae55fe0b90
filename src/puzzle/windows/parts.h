// What many windows of the match-3 mode show alike: prices, rewards, targets, players.
#pragma once

#include "engine/widgets.h"
#include "host/value.h"
#include "puzzle/map/fly_outs.h"
#include "puzzle/rankings.h"
#include "puzzle/rules/board.h"
#include "runtime/reward_table.h"
#include "shop/mall.h"

namespace puzzle {

std::string nameOfLevel(int64_t wayPoint);  // "第23关", or an activity's name

// For rich labels.
std::string inDiamonds(int64_t amount);
std::string inCoins(int64_t amount);
// If he hasn't so many, the store opens on that currency's page.
bool affordsDiamonds(int64_t price);
bool affordsCoins(int64_t price);
// In a mall row's own currency.
std::string inCurrencyOf(const MallRow& row, int64_t amount);
bool affords(const MallRow& row, int64_t amount);
void showMallCell(Node& cell, const BillingData& offer);  // the template `prop` of Gui18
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
void showPlace(Node& node, size_t place);                      // as a `medal` or in the label `place`; neither for 0
void showRanked(Node& node, const Ranked& one, size_t place);  // all of these, `score` and `own`
void askForProfiles(const std::vector<Ranked>& rows);          // `downloadCompleteRefresh` hears of their portraits

}  // namespace puzzle
