// What a VIP level opens and allows, as the feature screens ask it, and how the VIP screen says it.
#pragma once

#include "profile/vip_tables.h"
#include "runtime/text.h"

// ---- Open from a level on
// clang-format off
inline bool GetBatchSweep(const BasicRecord& player)        { return GetVipLevel(player) >= 3; }   // elite stages, many at once
inline bool GetOpenVipShop1(const BasicRecord& player)      { return GetVipLevel(player) >= 3; }
inline bool GetMirrorOpenSweep(const BasicRecord& player)   { return GetVipLevel(player) >= 4; }   // monsters of home dungeons
inline bool GetPVEOpenSweep(const BasicRecord& player)      { return GetVipLevel(player) >= 5; }   // stages cleared with one star
inline bool GetInstanceOpenSweep(const BasicRecord& player) { return GetVipLevel(player) >= 5; }
inline bool GetAutoWuDaoHui(const BasicRecord& player)      { return GetVipLevel(player) >= 5; }
inline bool GetOpenVipShop2(const BasicRecord& player)      { return GetVipLevel(player) >= 7; }
inline bool GetMarchOpenSweep(const BasicRecord& player)    { return GetVipLevel(player) >= 10; }  // the expedition
// clang-format on

// Double rewards of the expedition: below level 10 on the Saturdays of the double event. `switches` are the server's.
bool GetMarchOpenDouble(const BasicRecord& player, const Value& switches, int64_t time);
// Double drops of every victory: of normal and elite stages, the trials, both towers.
// clang-format off
inline bool GetMapMode1OpenDouble(const BasicRecord& player) { return GetVipLevel(player) >= 11; }
inline bool GetMapMode2OpenDouble(const BasicRecord& player) { return GetVipLevel(player) >= 12; }
inline bool GetInstanceOpenDouble(const BasicRecord& player) { return GetVipLevel(player) >= 13; }
inline bool GetTowerOpenDouble(const BasicRecord& player)    { return GetVipLevel(player) >= 14; }
// clang-format on

// No level fights by itself, or shortens the wait between instances.
constexpr bool GetOpenAutoCombat() { return false; }
constexpr int64_t GetInstanceCooldown() { return -1; }

// ---- Amounts
inline int64_t GetSkillPointRevertTime(const BasicRecord& player) {
    return SkillPointRevertTimeTab[GetVipLevel(player)];
}
inline double GetDungeonTimeMultiple(const BasicRecord& player) { return DungeonTimeMultipleTab[GetVipLevel(player)]; }
inline int64_t GetPVEResetMaxCount(const BasicRecord& player) { return PVEResetTab[GetVipLevel(player)]; }
inline int64_t GetPVPCooldown(const BasicRecord& player) { return PVPCooldownTab[GetVipLevel(player)]; }
// A level keeps what those below it have.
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
// The lowest level with more resets of elite stages than the player has; 15 if there is none.
int GetNextNeedVipLevelPVEReset(const BasicRecord& player);
// How many levels one rise of the dragon soul brings; `roll` is from 1 to 100.
int GetEnsignAddLevel(const BasicRecord& player, int64_t roll);

// ---- Towards the next level
inline bool GetIsHaveRecharge(const BasicRecord& player) { return player.Recharge > 0; }
struct VipProgress {
    int64_t recharged, needed;
};
VipProgress GetBarVipLevelInfo(const BasicRecord& player);
inline int64_t GetNextVipLevelNeedGold(const BasicRecord& player) {
    const auto [recharged, needed] = GetBarVipLevelInfo(player);
    return needed - recharged;
}

// The lines that describe level 1 to 14.
std::vector<std::vector<TextSegment>> GetVipPrivilegeStr(int level);

// ---- Badges; the first set is getVipLevelIconSpriteFrame of ui/display.h. "" for a level without one.
std::string getVipLevelIconSpriteFrame3(int level);  // of the older friends screen
