// Parts that many windows of the match-3 mode share: prices, rewards, targets, players.
#pragma once

#include "engine/widgets.h"
#include "host/value.h"
#include "puzzle/map/fly_outs.h"
#include "puzzle/rankings.h"
#include "puzzle/rules/board.h"
#include "runtime/reward_table.h"
#include "shop/mall.h"

namespace puzzle {

std::string nameOfLevel(int64_t wayPoint);  // a level's name, such as "第23关", or an activity's name

// Return a price in diamonds or in coins, as text for a rich label.
std::string inDiamonds(int64_t amount);
std::string inCoins(int64_t amount);
// True if the player has enough diamonds or coins for the price. If not, opens the store on the page of that currency.
bool affordsDiamonds(int64_t price);
bool affordsCoins(int64_t price);
// Returns an amount as text, in the currency in which a store item is sold.
std::string inCurrencyOf(const MallRow& row, int64_t amount);
bool affords(const MallRow& row, int64_t amount);
// Shows an item for sale in a cell of the store. The cell is a copy of the template `prop` in the layout Gui18.
void showMallCell(Node& cell, const BillingData& offer);
// True if the player can use more energy. If not, tells them why.
bool needsEnergy();

std::vector<Reward> rewardsIn(const Value& rewardTab);
void showReward(Plate& plate, const Reward& reward);  // shows a reward's picture and count, but not the count 0
// `showRewards` and `showTargets` fill an empty node with a row of pictures around its origin.
void showRewards(Node& row, const std::vector<Reward>& rewards, double side = 34);
void showTargets(Node& row, const std::vector<Target>& targets, int64_t scoreOtherwise);

// Lets the rewards in the answer's `rewardTab` fly to where they are kept.
void showGains(const Value& answer, std::function<void()> done = {});

// Shows a player's portrait, name and VIP pass in the node's children `face`, `name` and `vip`.
void showPlayer(Node& node, int64_t id, const std::string& name, int64_t face, int64_t vip);
void showVipBadge(Node& node, int64_t vip);
// Shows a place in a ranking as a `medal` or in the label `place`; 0 shows neither.
void showPlace(Node& node, size_t place);
// Fills a ranking's row: the player, their place, `score` and `own`.
void showRanked(Node& node, const Ranked& one, size_t place);
// Asks for players' portraits. `downloadCompleteRefresh` is called when they have come.
void askForProfiles(const std::vector<Ranked>& rows);

}  // namespace puzzle
