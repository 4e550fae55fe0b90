#include "modes/challenges/challenge_hub.h"

#include "modes/challenges/world_boss_standing.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "quests/guide/gates.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"

// The name of the setting that stores the player's last visit to a tab. Its value is the time until which the tab
// counts as visited.
static std::string visitKey(HubTab tab) { return "SL_RED_POINT_TIME" + std::to_string(tab); }
static bool wasVisited(HubTab tab) {
    const int64_t left = LuaUserDefault.getIntegerForKey(visitKey(tab)) - gameTime();
    return left > 0 && left <= ONE_DAY_SEC;
}

// The rewards of the tower's floors end with the season, on Monday at 05:00.
static bool towerRewardWaits() {
    return flagOfEvent(COOL_ENDLESSTOWER_FLOOR, TOWER_CLAIMED) < flagOfEvent(COOL_ENDLESSTOWER_FLOOR, TOWER_CLEARED);
}

bool hubTabHasPoint(HubTab tab) {
    // The world boss can be open while the trials of the same tab are still locked.
    if (tab == HUB_TRIALS && bossRewardWaits()) return true;
    const std::string why = tab == HUB_ARENA   ? whyArenaIsShut()
                            : tab == HUB_TOWER ? whyTowerIsShut()
                                               : whyTrialsAreShut(1);
    return why.empty() && (!wasVisited(tab) || (tab == HUB_TOWER && towerRewardWaits()));
}

void markHubTabVisited(HubTab tab) {
    if (wasVisited(tab)) return;
    LuaUserDefault.setIntegerForKey(visitKey(tab), gameTime() + GetTimeToFive());
    LuaUserDefault.flush();
}

void keepWorldBoss(const Value& news) {
    const Value& boss = at(news, 2);
    SMGui05Data->extData = news;
    SMGui05Data->worldBossOpenFlag = at(news, 1);
    SMGui05Data->serverDump = boss == -1;
    if (SMGui05Data->serverDump) return;
    SMGui05Data->worldBossEnemyIndex = integer(field(boss, "index"));
    SMGui05Data->worldBossEnemyData = field(boss, "bossData");
}
