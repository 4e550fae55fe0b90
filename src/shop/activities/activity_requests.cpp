#include "shop/activities/activity_requests.h"

#include "host/analytics.h"
#include "login/server_values.h"
#include "profile/red_points.h"
#include "profile/vip_tables.h"
#include "runtime/client_version.h"

namespace {
template <Slot<int64_t, Value, BasicRecord>& slot>
void signedIn(int64_t error, const Value& extra, const BasicRecord* old) {
    slot(error, extra, old ? *old : GetBasicInfo().unit);
}

void GetFirstRechargeRewardCallBack(int64_t error, const Value& extra, const BasicRecord*) {
    if (error == 0) analyticsEvent("首充礼包领取次数", {{"mode", "gift"}});
    handleGetFirstRechargeReward(error, extra);
}

void GetVipGiftRewardCallBack(int64_t error, const Value& extra, const BasicRecord*) {
    const int64_t level = integer(field(extra, "VipLevel"));
    if (error == 0 && level >= 1 && level <= VipLevelMax)
        analyticsEvent("购买会员超值礼包", {{"mode", "gift" + std::to_string(level)}});
    (handleGetVipGiftReward ? handleGetVipGiftReward : handleGetVipGiftReward2)(error, extra);
}

void onSuperActivity(int64_t error, const Value& extra, const BasicRecord*) {
    if (refused(error, {}, "错误代码：")) return;
    GetSuperActivityRewardCallBack(extra);
    if (integer(field(extra, "mode")) == -1) GetSuperActivityFinalRewardCallBack(extra);
}

void GetActivityDataCallBack(int64_t error, const Value& extra, const BasicRecord*) {
    const Value& tiers = field(extra, "Cost_Activity_Data");
    Cost_Activity_Data = tiers.is_structured() ? tiers : Value::array();
    handleGetActivityData(error, extra);
}

void GetActivityTimeCallBack(int64_t, const Value& extra, const BasicRecord*) {
    FEST_TIME = at(extra, 1);
    serverValues.G_BuyFundPeopleNum = integer(at(extra, 2));
    serverValues.G_GetFirstGiftPeopleNum = integer(at(extra, 3));
    serverValues.G_SignIndex = integer(at(extra, 4));
    serverValues.G_ExtData = at(extra, 5);
}
}  // namespace

void GetEvaluateReward() { GetBasicInfo().request("GetEvaluateReward", GetClientVersion().packed); }

void loadActivityRequests() {
    basicInfo::registerNotify("Sign", signedIn<handleSign>);
    basicInfo::registerNotify("SevenSign", signedIn<handleSevenSign>);
    basicInfo::registerNotify("DailySign", signedIn<handleDailySign>);
    basicInfo::registerNotify("GetFirstRechargeReward", GetFirstRechargeRewardCallBack);
    basicInfo::registerNotify("GetVipGiftReward", GetVipGiftRewardCallBack);
    basicInfo::registerNotify("superActivityReward", onSuperActivity);
    basicInfo::registerNotify("GetActivityData", GetActivityDataCallBack);
    basicInfo::registerNotify("activityTime", GetActivityTimeCallBack);
    registerAnswers({
        {"BuyFund", &handleBuyFund},
        {"GetFundSelfReward", &handleGetFundSelfReward},
        {"GetFundFreeReward", &handleGetFundFreeReward},
        {"GetMonthCardReward", &handleGetMonthCardReward},
        {"GetEvaluateReward", &handleGetEvaluateReward},
        {"GetShareReward", &handleGetShareReward},
        {"GetCostActivityReward", &handleGetCostActivityReward},
        {"GetDailyRechargeReward", &handleGetDailyRechargeReward},
        {"GetDailyCostReward", &handleGetDailyCostReward},
        {"UpdateCostInfo", &handleUpdateCostInfo},
        {"UpdateDailyCostInfo", &handleUpdateDailyCostInfo},
    });
    registerReplies<basicInfo>({
        {"wheelOfFortune", &WheelOfFortuneCallBack},
        {"getDailyStamina", &GetDailyStaminaCallBack},
        {"getChargeReward", &GetChageRewardCallBack},
        {"getChargeInfo", &GetChargeInfoCallBack},
        {"fest", &GetFestRewardCallback},
        {"festSuperActivityReward", &GetFestSuperActivityRewardCallBack, {}, "错误代码："},
    });
}
