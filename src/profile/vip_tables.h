// VIP levels 1 to 14: what they need, give and allow.
#pragma once

#include "profile/basic_record.h"
#include "runtime/reward_table.h"

constexpr int VipLevelMin = 1, VipLevelMax = 14;

inline constexpr PriceList VipLevelCostData{"VipLevelCostData"};  // diamonds recharged in all
inline constexpr RewardTable VipGift{"VipGift"};                  // needs: original price, price; text: the content in words
inline constexpr RewardTable VipRewardTipsData{"VipRewardTipsData"};  // needs: the level that the text advertises

// What a level allows, from 0 (no VIP) on.
struct VipPrivilege {
    int coinBuys;            // `DianJinMaxCountTab`: a day
    int skillPointSeconds;   // `SkillPointRevertTimeTab`: until the next point
    double dungeonTime;      // `DungeonTimeMultipleTab`: factor of home dungeons' waits
    int eliteResets;         // `PVEResetTab`: a day
    int arenaCooldown;       // `PVPCooldownTab`: seconds
    int arenaScoreOnLoss;    // `PVPFaildAddScoreTab`
    int fragmentExchanges;   // `ExchangeChipMaxCountTab`: a day
};
// clang-format off
constexpr std::array<VipPrivilege, 15> VIP_PRIVILEGES{{
    {5,  300, 1,  0, 300, 1, 1},
    {10, 300, 1,  0, 300, 1, 1},
    {12, 300, 1,  1, 300, 0, 1},
    {15, 300, 1,  2, 300, 1, 1},
    {18, 300, 1,  2, 300, 1, 2},
    {22, 180, .5, 2, 300, 1, 2},
    {26, 180, .5, 3, 300, 1, 3},
    {30, 180, .5, 3, 120, 2, 3},
    {35, 180, .5, 3, 120, 2, 4},
    {40, 60,  0,  3, 120, 2, 4},
    {45, 60,  0,  3, 120, 2, 5},
    {50, 60,  0,  4, 120, 2, 5},
    {60, 60,  0,  4, 120, 2, 6},
    {70, 60,  0,  4, 120, 2, 6},
    {80, 60,  0,  5, 120, 2, 7},
}};
// clang-format on
constexpr const VipPrivilege& vipPrivilege(int64_t level) {
    return VIP_PRIVILEGES[size_t(std::clamp<int64_t>(level, 0, VipLevelMax))];
}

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
inline int64_t GetDianJinMaxCount(const BasicRecord& player) { return vipPrivilege(GetVipLevel(player)).coinBuys; }
inline int64_t GetBuyStaminaMaxCount(const BasicRecord& player) { return GetVipLevel(player) + 1; }
inline int64_t GetBuySkillPointMaxCount(const BasicRecord& player) { return std::max(GetVipLevel(player), 1); }
