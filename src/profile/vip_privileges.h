// The privileges of VIP levels: functions that the screens use, and the texts of the VIP screen.
#pragma once

#include "profile/vip_tables.h"
#include "runtime/text.h"

// ---- Privileges that a VIP level opens
// clang-format off
// Several sweeps of a stage with one tap. A sweep gives a stage's rewards without a fight.
inline bool GetBatchSweep(const BasicRecord& player)        { return GetVipLevel(player) >= 3; }
inline bool GetOpenVipShop1(const BasicRecord& player)      { return GetVipLevel(player) >= 3; }
// Sweeps of the bosses in the town's dungeons: their rewards without a fight.
inline bool GetMirrorOpenSweep(const BasicRecord& player)   { return GetVipLevel(player) >= 4; }
// Sweeps (rewards without a fight) of stages that were won with only one star. Below this VIP level, three stars are
// needed.
inline bool GetPVEOpenSweep(const BasicRecord& player)      { return GetVipLevel(player) >= 5; }
inline bool GetInstanceOpenSweep(const BasicRecord& player) { return GetVipLevel(player) >= 5; }
inline bool GetAutoWuDaoHui(const BasicRecord& player)      { return GetVipLevel(player) >= 5; }
inline bool GetOpenVipShop2(const BasicRecord& player)      { return GetVipLevel(player) >= 7; }
// Sweeps of the expedition: its rewards without a fight.
inline bool GetMarchOpenSweep(const BasicRecord& player)    { return GetVipLevel(player) >= 10; }
// clang-format on

// True if the expedition pays double: from level 10 on, or for lower levels on the Saturdays of the double event.
// `switches` comes from the server.
bool GetMarchOpenDouble(const BasicRecord& player, const Value& switches, int64_t time);
// True if the player's VIP level doubles the drops of a victory: in normal and elite stages, in trials, and in both
// towers.
// clang-format off
inline bool GetMapMode1OpenDouble(const BasicRecord& player) { return GetVipLevel(player) >= 11; }
inline bool GetMapMode2OpenDouble(const BasicRecord& player) { return GetVipLevel(player) >= 12; }
inline bool GetInstanceOpenDouble(const BasicRecord& player) { return GetVipLevel(player) >= 13; }
inline bool GetTowerOpenDouble(const BasicRecord& player)    { return GetVipLevel(player) >= 14; }
// clang-format on

// Automatic fights open with a stage of the campaign, not with a VIP level. Trials have no cooldown at any level.
constexpr bool GetOpenAutoCombat() { return false; }
constexpr int64_t GetInstanceCooldown() { return -1; }

// ---- Amounts that depend on the player's VIP level
inline int64_t GetSkillPointRevertTime(const BasicRecord& player) {
    return SkillPointRevertTimeTab[GetVipLevel(player)];
}
inline double GetDungeonTimeMultiple(const BasicRecord& player) { return DungeonTimeMultipleTab[GetVipLevel(player)]; }
inline int64_t GetPVEResetMaxCount(const BasicRecord& player) { return PVEResetTab[GetVipLevel(player)]; }
inline int64_t GetPVPCooldown(const BasicRecord& player) { return PVPCooldownTab[GetVipLevel(player)]; }
// Returns the extra points that a player's VIP level gives after a lost fight in the arena. A level keeps the highest
// value of all levels below it.
inline int64_t GetPVPFaildAddScore(const BasicRecord& player) {
    const auto& scores = PVPFaildAddScoreTab.entries;
    return *std::max_element(scores.begin(), scores.begin() + GetVipLevel(player) + 1);
}
inline int64_t GetDiscountShopBuyMaxCount(const BasicRecord& player) {
    return std::clamp(GetVipLevel(player) - 5, 1, 6);
}
inline double GetCardMaterialCost(const BasicRecord& player) {
    return GetVipLevel(player) >= 14 ? .5 : GetVipLevel(player) >= 9 ? .75 : 1;
}
// Returns the lowest VIP level that allows more resets of elite stages than the player's own; 15 if there is none.
int GetNextNeedVipLevelPVEReset(const BasicRecord& player);
// Returns by how many levels a single upgrade raises the dragon soul. `roll` is a random number from 1 to 100.
int GetEnsignAddLevel(const BasicRecord& player, int64_t roll);

// ---- The player's way to the next VIP level
inline bool GetIsHaveRecharge(const BasicRecord& player) { return player.Recharge > 0; }
struct VipProgress {
    int64_t recharged, needed;
};
VipProgress GetBarVipLevelInfo(const BasicRecord& player);
inline int64_t GetNextVipLevelNeedGold(const BasicRecord& player) {
    const auto [recharged, needed] = GetBarVipLevelInfo(player);
    return needed - recharged;
}

// Returns the lines that describe VIP level 1 to 14.
std::vector<std::vector<TextSegment>> GetVipPrivilegeStr(int level);

// ---- Badges of VIP levels; "" for a level without a badge. ui/display.h has the usual ones
std::string getVipLevelIconSpriteFrame3(int level);  // the badge of a VIP level on the town's friends screen
