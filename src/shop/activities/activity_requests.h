// Requests of sign-ins, activities and gifts, and the slots that receive their answers.
#pragma once

#include "profile/basic_info.h"

// ---- Sign-ins. The third argument of their callbacks is the player's record before the sign-in
inline Slot<int64_t, Value, BasicRecord> handleSign, handleSevenSign, handleDailySign;
inline void Sign() { GetBasicInfo().request("Sign"); }
// Claims the second reward for VIPs in the town's calendar.
inline void SignDouble() { GetBasicInfo().request("Sign", 1); }
inline void SevenSign() { GetBasicInfo().request("SevenSign"); }
inline void DailySign() { GetBasicInfo().request("DailySign"); }

// ---- Callbacks for answers about gifts and activities. They are called for successes and refusals; the screens say
// why something was refused
inline Slot<int64_t, Value> handleGetFirstRechargeReward, handleGetVipGiftReward, handleGetVipGiftReward2,
    handleBuyFund, handleGetFundSelfReward, handleGetFundFreeReward, handleGetMonthCardReward, handleGetEvaluateReward,
    handleGetShareReward, handleGetActivityData, handleGetCostActivityReward, handleGetDailyCostReward,
    handleGetDailyRechargeReward, handleUpdateCostInfo, handleUpdateDailyCostInfo;
inline void GetFirstRechargeReward() { GetBasicInfo().request("GetFirstRechargeReward"); }
inline void GetVipGiftReward(int level) { GetBasicInfo().request("GetVipGiftReward", level); }
inline void BuyFund() { GetBasicInfo().request("BuyFund"); }
inline void GetFundSelfReward(int row) { GetBasicInfo().request("GetFundSelfReward", row); }
inline void GetFundFreeReward(int row) { GetBasicInfo().request("GetFundFreeReward", row); }
inline void GetMonthCardReward(int card) { GetBasicInfo().request("GetMonthCardReward", card); }
void GetEvaluateReward();
inline void GetActivityData() { GetBasicInfo().request("GetActivityData"); }
inline void GetCostActivityReward(int tier) { GetBasicInfo().request("GetCostActivityReward", tier); }
inline void GetDailyCostReward(int tier) { GetBasicInfo().request("GetDailyCostReward", tier); }
inline void GetDailyRechargeReward(int tier) { GetBasicInfo().request("GetDailyRechargeReward", tier); }

// ---- Callbacks for answers about activities that are only called on success
inline Slot<Value> WheelOfFortuneCallBack, GetDailyStaminaCallBack, GetChageRewardCallBack, GetChargeInfoCallBack,
    GetFestRewardCallback, GetSuperActivityRewardCallBack, GetSuperActivityFinalRewardCallBack,
    GetFestSuperActivityRewardCallBack;
// Spins a wheel of fortune. Wheel 1 is for everybody, wheel 2 for VIPs.
inline void WheelOfFortune(int wheel) { GetBasicInfo().request("wheelOfFortune", wheel); }
inline void GetDailyStamina(int meal) { GetBasicInfo().request("getDailyStamina", meal); }  // stamina of meal 1 to 3
inline void GetChageReward(int row) { GetBasicInfo().request("getChargeReward", row); }
inline void GetChargeInfo() { GetBasicInfo().request("getChargeInfo"); }
inline void GetFestReward(int day) { GetBasicInfo().request("fest", day); }
inline void GetSuperActivityReward(int category, int tab, int goal) {
    GetBasicInfo().request("superActivityReward", category, tab, goal);
}
inline void GetSuperActivityFinalReward() { GetBasicInfo().request("superActivityReward", -1); }
inline void GetFestSuperActivityReward(int category, int tab, int goal) {
    GetBasicInfo().request("festSuperActivityReward", category, tab, goal);
}

// ---- The server's latest data about festivals and the spending activity
inline Value FEST_TIME,
    Cost_Activity_Data = Value::array();  // {`_begin`, `_end`} of the festival, and the tiers of the spending activity

void loadActivityRequests();
