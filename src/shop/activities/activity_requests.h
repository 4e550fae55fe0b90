// What sign-ins, activities and gifts ask the server, and the slots in which their screens wait for the answers.
#pragma once

#include "profile/basic_info.h"

// ---- Sign-ins. `old` is the record as it was before.
inline Slot<int64_t, Value, BasicRecord> handleSign, handleSevenSign, handleDailySign;
inline void Sign() { GetBasicInfo().request("Sign"); }
inline void SignDouble() { GetBasicInfo().request("Sign", 1); }  // the older calendar's second helping for VIPs
inline void SevenSign() { GetBasicInfo().request("SevenSign"); }
inline void DailySign() { GetBasicInfo().request("DailySign"); }

// ---- Answers that come whatever their code; the screens say why something was refused.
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

// ---- Answers that come on success alone.
inline Slot<Value> WheelOfFortuneCallBack, GetDailyStaminaCallBack, GetChageRewardCallBack, GetChargeInfoCallBack,
    GetFestRewardCallback, GetSuperActivityRewardCallBack, GetSuperActivityFinalRewardCallBack,
    GetFestSuperActivityRewardCallBack;
inline void WheelOfFortune(int wheel) { GetBasicInfo().request("wheelOfFortune", wheel); }  // 1 for all, 2 for VIPs
inline void GetDailyStamina(int meal) { GetBasicInfo().request("getDailyStamina", meal); }  // 1 to 3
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

// ---- What the server has told last
inline Value FEST_TIME,
    Cost_Activity_Data = Value::array();  // {`_begin`, `_end`} of the festival; the tiers of the spending activity

void loadActivityRequests();
