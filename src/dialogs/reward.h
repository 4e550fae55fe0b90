// Shows the player what he has just received.
#pragma once

#include "engine/node.h"
#include "host/value.h"
#include "runtime/reward_table.h"

// `rewardTab` is what the server's answers hold: lists of entries by kind, {"goods": [[520001, 3]], "money": [[0,
// 500]]}. A single hero gets his reveal, everything else the list below. `close` is called when it has closed.
void ShowRewardTip(const Value& rewardTab, const NodePtr& parent = {}, std::function<void()> close = {}, int style = 0);

enum RewardStyle { REWARD_PLAIN, REWARD_HERO_CHEST, REWARD_EQUIP_CHEST };
// The list, and before it the celebration of each hero in it whom the player didn't have.
void showRewardsAndNewHeroes(const Value& rewardTab, int style = REWARD_PLAIN);
// `won` is set after a battle. One that was not won shows up to three suggestions instead, as a list of 1 dragon soul,
// 2 heroes and 3 equipment. While one list is shown, the next waits for it to close.
void showBattleRewardLayerHorizon(const NodePtr& parent, std::optional<bool> won, const Value& rewards,
                                  std::function<void()> close = {}, int style = REWARD_PLAIN,
                                  const std::vector<int64_t>& newHeroes = {});
// "金币+500", or else "蓝钻+20": what the player has more of than before a purchase.
void ShowEconTip(int64_t moneyBefore, int64_t goldBefore);
