// Shows rewards that the player has just received.
#pragma once

#include "engine/node.h"
#include "host/value.h"
#include "runtime/reward_table.h"

// Shows rewards. `rewardTab` comes from the server and lists them by kind: {"goods": [[520001, 3]], "money": [[0,
// 500]]}. A single hero is presented with an animation, everything else as a list. `close` is called when the window
// has closed.
void ShowRewardTip(const Value& rewardTab, const NodePtr& parent = {}, std::function<void()> close = {}, int style = 0);

enum RewardStyle { REWARD_PLAIN, REWARD_HERO_CHEST, REWARD_EQUIP_CHEST };
// Celebrates each new hero among the rewards, and then shows the list.
void showRewardsAndNewHeroes(const Value& rewardTab, int style = REWARD_PLAIN);
// Shows the list of rewards. After a battle, `won` says whether it was won. If it was lost, `rewards` is a list of up
// to three suggestions: 1 dragon soul, 2 heroes, 3 equipment. If a list is already open, the next one waits until it
// closes.
void showBattleRewardLayerHorizon(const NodePtr& parent, std::optional<bool> won, const Value& rewards,
                                  std::function<void()> close = {}, int style = REWARD_PLAIN,
                                  const std::vector<int64_t>& newHeroes = {});
// Shows what a purchase has added: "金币+500", or else "蓝钻+20".
void ShowEconTip(int64_t moneyBefore, int64_t goldBefore);
