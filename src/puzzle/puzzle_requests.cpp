#include "puzzle/puzzle_requests.h"

#include "shop/recharge.h"

namespace puzzle {

void sendAppStoreVertify(const std::string& receipt) {
    GetBasicInfo().sendServer("AppStoreVertify", receipt, receiptDigest(receipt));
}

static void HandleMapUnlock(int64_t error, const Value& extra, const BasicRecord*) {
    refused(error);
    unlockMapCallback(error, extra);
}

static void AppStoreVertifyPurchase(int64_t error, const Value& extra, const BasicRecord*) {
    dlog("AppStoreVertify [%lld] %s x%lld", (long long)error, text(at(extra, 1)).c_str(),
         (long long)integer(at(extra, 2)));
}

void loadPuzzleRequests() {
    basicInfo::registerNotify("MapUnlock", HandleMapUnlock);
    basicInfo::registerNotify("AppStoreVertify", AppStoreVertifyPurchase);
    registerReplies<basicInfo>({
        {"JumpMap", &jumpMapCallBack},
        {"BuyJumpNum", &buyJumpNumCallBack},
        {"StarsReward", &starsRewardCallback},
        {"TodayReward", &DailyRewardCallBack},
        {"BuyVIP2", &buyVIP2Callback},
        {"BuyVIP2UseGold", &buyVIP2Callback},
        {"GetachieveAward"},
        {"WeXinAward"},
        {"buyReliveTimes", &buyReliveTimesCallback},
        {"StoreBuy", &storeBuyCallback},
    });
    registerAnswers({
        {"DailyWork", &dailyCallback},
        {"DailyWorkFix", &dailyCallback},
        {"GetVIP0Reward", &getVIP0RewardCallback},
        {"GetVIP1Reward", &getVIP1RewardCallback},
        {"GetVIP2Reward", &getVIP2RewardCallback},
    });
    // Nobody waits for these: they only bring the record.
    for (const char* told : {"BuyJumpTime", "Daily", "DailyFix", "DailyMission", "PlayTimes"})
        basicInfo::registerNotify(told);
}

}  // namespace puzzle
