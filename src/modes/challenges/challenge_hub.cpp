#include "modes/challenges/challenge_hub.h"

#include "profile/feature_gates.h"
#include "quests/guide/guide_state.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"

// A visit is stored as the moment until which it counts.
static std::string visitKey(HubTab tab) { return "SL_RED_POINT_TIME" + std::to_string(tab); }
static bool wasVisited(HubTab tab) {
    const int64_t left = LuaUserDefault.getIntegerForKey(visitKey(tab)) - gameTime();
    return left > 0 && left <= ONE_DAY_SEC;
}

bool hubTabIsNew(HubTab tab) {
    const BasicRecord& player = GetBasicInfo().unit;
    const bool accepted = GuideTipTable->hasReceived;
    if (tab == HUB_ARENA && !CheckOpenJJC(player, accepted, int(calendarOf(gameTime()).hour))) return false;
    if (tab == HUB_TOWER && !CheckOpenTower(player, accepted)) return false;
    return !wasVisited(tab);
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
