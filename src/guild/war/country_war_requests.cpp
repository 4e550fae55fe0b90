#include "guild/war/country_war_requests.h"

#include "guild/war/war_rules.h"

static void HandleCountryWarReadyGoCallback(int64_t error, const Value& extra, const BasicRecord*) {
    const std::map<int64_t, const char*> texts{{WAR_NO_ATTACKS, "攻打次数不足"},
                                               {WAR_WRONG_CITY, "城池编号不正确"},
                                               {WAR_CITY_PROTECTED, "城池在保护时间内"},
                                               {WAR_CITY_IS_HOME, "大本营无法攻打"}};
    if (!refused(error, texts, "错误代码：")) countryWarReadyGoCallback(error, extra);
}

static void HandleGetCountryWarDailySalaryCallback(int64_t error, const Value& extra, const BasicRecord*) {
    getCountryWarDailySalaryCallback(error, extra);
}

static void HandleLeavePrepareSceneCallback(int64_t, const Value& extra, const BasicRecord*) {
    leavePrepareSceneCallback(extra);
}
static void HandleClosePrepareLayerCallback(int64_t, const Value&, const BasicRecord*) { removePrepareLayer(); }

void loadCountryWarRequests() {
    basicInfo::registerNotify("countryWarReadyGo", HandleCountryWarReadyGoCallback);
    basicInfo::registerNotify("getCountryWarDailySalary", HandleGetCountryWarDailySalaryCallback);
    basicInfo::registerNotify("leavePrepareScene", HandleLeavePrepareSceneCallback);
    basicInfo::registerNotify("closePrepareLayer", HandleClosePrepareLayerCallback);
    // clang-format off
    registerReplies<basicInfo>({
        {"joinCountryWar", &joinCountryWarCallback, {{WAR_IS_OVER, "国战已结束"}}, "错误代码："},
        {"getAllCityInfo", &getAllCityInfoCallback, {}, "错误代码："},
        {"countryWarMove", &countryWarMoveCallback, {{WAR_WRONG_CITY, "目的地无效"}}, "错误代码："},
        {"countryWarDig", &countryWarDigCallback, {}, "错误代码："},
        {"markCity", &MarkCityCallback, {}, "错误代码："},
        {"prepareToAttack", &prepareToAttackCallback, {{WAR_SIEGE_PROTECTED, "城池在保护时间内"}, {WAR_WRONG_CITY, "城池编号不正确"}, {WAR_CITY_IS_HOME, "大本营无法攻打"}}, "错误代码："},
        {"buyCountryWarAttackCount", &buyCountryWarAttackCountCallback, {}, "错误代码："},
        {"buyCountryWarDefenceCount", &buyCountryWarDefenceCountCallback, {}, "错误代码："},
        {"getCountryWarTaskReward", &getCountryWarTaskRewardCallback, {}, "错误代码："},
    });
    // clang-format on
    for (auto [push, slot] : std::initializer_list<std::pair<const char*, Slot<Value>*>>{
             {"refreshCountryWarInfo", &refreshCountryWarInfoCallback},
             {"refreshMarkCity", &refreshMarkCityCallback},
             {"refreshPreparedPlayers", &refreshPreparedPlayersCallback},
             {"addOneMatch", &addOneMatchCallback},
             {"refreshMatchesPlayerStatus", &refreshMatchesPlayerStatusCallback},
             {"refreshBattleLog", &refreshBattleLogCallback}})
        basicInfo::registerNotify(push, [slot](int64_t, const Value& extra, auto*) { (*slot)(extra); });
}
