// The tables of VIP levels 1 to 14: what they cost, give and allow.
#pragma once

#include "profile/basic_record.h"
#include "runtime/reward_table.h"

constexpr int VipLevelMin = 1, VipLevelMax = 14;

// For each VIP level, the number of diamonds that a player must have bought in all.
inline constexpr PriceList VipLevelCostData{"VipLevelCostData"};
// Gifts that players can get at each VIP level. A tier's goals are the original price and the price; its text describes
// the contents.
inline constexpr RewardTable VipGift{"VipGift"};
// Texts that advertise VIP levels. The goal of each tier is the level.
inline constexpr RewardTable VipRewardTipsData{"VipRewardTipsData"};

// A value for each VIP level, beginning with 0 (no VIP). Levels outside the range use the nearest one.
template <class T>
struct ByVipLevel {
    std::array<T, VipLevelMax + 1> entries;
    constexpr T operator[](int64_t level) const { return entries[size_t(std::clamp<int64_t>(level, 0, VipLevelMax))]; }
};
// Values for each VIP level. Counts are per day, and times are in seconds. The waiting times of the town's dungeons are
// multiplied by a factor.
// clang-format off
using VipCounts = ByVipLevel<int>;
using VipFactors = ByVipLevel<double>;
// VIP level:                                 0    1    2    3    4    5    6    7    8    9   10   11   12   13   14
constexpr VipCounts DianJinMaxCountTab     {  5,  10,  12,  15,  18,  22,  26,  30,  35,  40,  45,  50,  60,  70,  80};
constexpr VipCounts SkillPointRevertTimeTab{300, 300, 300, 300, 300, 180, 180, 180, 180,  60,  60,  60,  60,  60,  60};
constexpr VipFactors DungeonTimeMultipleTab{  1,   1,   1,   1,   1,  .5,  .5,  .5,  .5,   0,   0,   0,   0,   0,   0};
constexpr VipCounts PVEResetTab            {  0,   0,   1,   2,   2,   2,   3,   3,   3,   3,   3,   4,   4,   4,   5};
constexpr VipCounts PVPCooldownTab         {300, 300, 300, 300, 300, 300, 300, 120, 120, 120, 120, 120, 120, 120, 120};
constexpr VipCounts PVPFaildAddScoreTab    {  1,   1,   0,   1,   1,   1,   1,   2,   2,   2,   2,   2,   2,   2,   2};
// clang-format on

// Returns a player's VIP level. Players get level 1 at stage 11, or at level 11 of the match-3 mode. All others depend
// on how many diamonds were bought.
inline int GetVipLevel(const BasicRecord& player) {
    int level = VipLevelMax;
    while (level > VipLevelMin && VipLevelCostData[level] > player.Recharge) --level;
    if (level > VipLevelMin) return level;
    bool cleared = player.HistoryMaxMap >= 100012 || (player.MaxMap >= 1012 && player.MaxMap < 100000);
    return cleared ? VipLevelMin : 0;
}
inline int GetNextVipLevel(const BasicRecord& player) { return std::min(GetVipLevel(player) + 1, VipLevelMax); }

// Returns how many diamonds the player must buy to reach a level; 0 if the player has it.
inline int64_t GeVipLevelNeedGold(const BasicRecord& player, int level) {
    return GetVipLevel(player) < level && level <= VipLevelMax ? VipLevelCostData[level] - player.Recharge : 0;
}
inline bool GetIsMaxVipLevel(const BasicRecord& player) { return GetVipLevel(player) >= VipLevelMax; }

// ---- The number of purchases per day that the player's VIP level allows
inline int64_t GetDianJinMaxCount(const BasicRecord& player) { return DianJinMaxCountTab[GetVipLevel(player)]; }
inline int64_t GetBuyStaminaMaxCount(const BasicRecord& player) { return GetVipLevel(player) + 1; }
inline int64_t GetBuySkillPointMaxCount(const BasicRecord& player) { return std::max(GetVipLevel(player), 1); }
