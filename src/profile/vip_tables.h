// VIP levels 1 to 14: what they need, give and allow.
#pragma once

#include "profile/basic_record.h"
#include "runtime/reward_table.h"

constexpr int VipLevelMin = 1, VipLevelMax = 14;

inline constexpr PriceList VipLevelCostData{"VipLevelCostData"};  // diamonds recharged in all
inline constexpr RewardTable VipGift{"VipGift"};  // needs: original price, price; text: the content in words
inline constexpr RewardTable VipRewardTipsData{"VipRewardTipsData"};  // needs: the level that the text advertises

// What a level allows, from 0 (no VIP) on. Levels beyond the ends read as the nearest one.
template <class T>
struct ByVipLevel {
    std::array<T, VipLevelMax + 1> entries;
    constexpr T operator[](int64_t level) const { return entries[size_t(std::clamp<int64_t>(level, 0, VipLevelMax))]; }
};
// Counts are a day's, times are seconds, and the home dungeons' waits are multiplied.
// clang-format off
using VipCounts = ByVipLevel<int>;
using VipFactors = ByVipLevel<double>;
//                                            0    1    2    3    4    5    6    7    8    9   10   11   12   13   14
constexpr VipCounts DianJinMaxCountTab     {  5,  10,  12,  15,  18,  22,  26,  30,  35,  40,  45,  50,  60,  70,  80};
constexpr VipCounts SkillPointRevertTimeTab{300, 300, 300, 300, 300, 180, 180, 180, 180,  60,  60,  60,  60,  60,  60};
constexpr VipFactors DungeonTimeMultipleTab{  1,   1,   1,   1,   1,  .5,  .5,  .5,  .5,   0,   0,   0,   0,   0,   0};
constexpr VipCounts PVEResetTab            {  0,   0,   1,   2,   2,   2,   3,   3,   3,   3,   3,   4,   4,   4,   5};
constexpr VipCounts PVPCooldownTab         {300, 300, 300, 300, 300, 300, 300, 120, 120, 120, 120, 120, 120, 120, 120};
constexpr VipCounts PVPFaildAddScoreTab    {  1,   1,   0,   1,   1,   1,   1,   2,   2,   2,   2,   2,   2,   2,   2};
// clang-format on

// Level 1 comes with stage 11, or with map 11 of the puzzle mode; all others with recharged diamonds.
inline int GetVipLevel(const BasicRecord& player) {
    int level = VipLevelMax;
    while (level > VipLevelMin && VipLevelCostData[level] > player.Recharge) --level;
    if (level > VipLevelMin) return level;
    bool cleared = player.HistoryMaxMap >= 100012 || (player.MaxMap >= 1012 && player.MaxMap < 100000);
    return cleared ? VipLevelMin : 0;
}
inline int GetNextVipLevel(const BasicRecord& player) { return std::min(GetVipLevel(player) + 1, VipLevelMax); }

// What is missing to a level; 0 where the player has it.
inline int64_t GeVipLevelNeedGold(const BasicRecord& player, int level) {
    return GetVipLevel(player) < level && level <= VipLevelMax ? VipLevelCostData[level] - player.Recharge : 0;
}
inline bool GetIsMaxVipLevel(const BasicRecord& player) { return GetVipLevel(player) >= VipLevelMax; }

// Purchases a day.
inline int64_t GetDianJinMaxCount(const BasicRecord& player) { return DianJinMaxCountTab[GetVipLevel(player)]; }
inline int64_t GetBuyStaminaMaxCount(const BasicRecord& player) { return GetVipLevel(player) + 1; }
inline int64_t GetBuySkillPointMaxCount(const BasicRecord& player) { return std::max(GetVipLevel(player), 1); }
