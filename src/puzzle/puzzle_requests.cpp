#include "puzzle/puzzle_requests.h"

#include "items/package_mgr.h"
#include "net/replies.h"
#include "puzzle/puzzle_player.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "shop/recharge.h"

namespace puzzle {

void UnlockMap(int64_t map, MapUnlockWay way, const Value& friends) {
    if (map >= MAX_MAPID) return tellPlayer("您已经达到最高关卡了哦!");
    GetBasicInfo().request("MapUnlock", map, way, friends, gameTime(), 0, TARGET_PLATFORM());
}

void sendAppStoreVertify(const std::string& receipt) {
    GetBasicInfo().sendServer("AppStoreVertify", receipt, receiptDigest(receipt));
}

static void askBag(const char* operation, int64_t what) {
    ShowNetWorking();
    GetPackageMgr().sendServer(operation, what, 1, gameTime(), TARGET_PLATFORM());
}
void buygift(int64_t gift) { askBag("gift", gift); }
void buySupergift(int64_t item) { askBag("Supergift", item); }
void buyClientPay_mode(int64_t mallRow) { askBag("payBuy", mallRow); }
void BuyLimitTimeGoods(int64_t pack) { askBag("LimitTime", pack); }

Value keptRequests(const char* key) {
    const Value requests = Value::parse(LuaUserDefault.getStringForKey(key), nullptr, false);
    return requests.is_object() ? requests : Value::object();
}

void keepRequests(const char* key, const Value& requests) {
    LuaUserDefault.setStringForKey(key, requests.dump());
    LuaUserDefault.flush();
}

static void paidPropAnswered(int64_t error, const Value& extra, const GoodsRecord*) {
    buyPropCallback(refused(error) ? PURCHASE_FAILED : integer(field(extra, "item")));
}

static void HandleMapUnlock(int64_t error, const Value& extra, const BasicRecord*) {
    refused(error, {{ERROR_KNOWN, "时光隧道还不能开启"},
                    {ERROR_INDEX, "这里没有要开启的时光隧道"},
                    {FRIENDS_ASKED_BEFORE, "这些好友已经求助过了，再找几位吧"}});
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
        {"JumpMap", &jumpMapCallBack, {{ERROR_KNOWN, "这一关现在不能跳过"}}},
        {"BuyJumpNum", &buyJumpNumCallBack},
        {"StarsReward", &starsRewardCallback},
        {"TodayReward", &DailyRewardCallBack, {{ERROR_KNOWN, "今天没有可以领取的任务奖励"}}},
        {"BuyVIP2", &buyVIP2Callback},
        {"BuyVIP2UseGold", &buyVIP2Callback},
        {"WeXinAward"},
        {"buyReliveTimes", &buyReliveTimesCallback},
        {"StoreBuy",
         &storeBuyCallback,
         {{REACH_STAMINA_BUY_COUNT, "已经达到最大购买次数!"}, {NOT_ENOUGH_GOLD, "蓝钻不足！"}}},
        {"FirstCharge", &firstChangeCallback, {{ERROR_KNOWN, "这份礼包已经领过了"}}},
        {"GetActivityTier", &activityTierCallback, {{ERROR_KNOWN, "本周的成绩还没有达到"}}},
        {"addPlayTime"},
        {"GetChampionInfo", &GetChampionInfoCallback},
        {"SendChampionWords", &SendChampionWordsCallback, {}, "提交失败，错误代码:"},
        {"SendChampionFlower", &SendChampionFlowerCallback, {{FLOWER_SENT_TODAY, "您今天已经送过献花了！"}}},
    });
    packageMgr::registerNotify("payBuy", paidPropAnswered);
    registerReplies<packageMgr>(
        {{"gift", &useGiftCallback}, {"Supergift", &SuperGiftCallback}, {"LimitTime", &buyPropCallback3}});
    registerAnswers({
        {"GetVIP0Reward", &getVIP0RewardCallback},
        {"GetVIP1Reward", &getVIP1RewardCallback},
        {"GetVIP2Reward", &getVIP2RewardCallback},
    });
    // The answers to these four requests need no callback, because they only update the player's records.
    for (const char* told : {"BuyJumpTime", "DailyMission", "PlayTimes", "GetActivityPlays"})
        basicInfo::registerNotify(told);
}

}  // namespace puzzle
