#include "home/mine/mine_requests.h"

#include "heroes/card_mgr.h"
#include "home/mine/mine_rules.h"
#include "items/older/treasure_rules.h"
#include "profile/cooldown.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "shop/prices.h"

int64_t getAutoMineTime() {
    const CooldownRecord* output = GetCooldownMgr().GetCoolDownInfoByID(COOL_MINE_GET);
    const CooldownRecord* overseers = GetCooldownMgr().GetCoolDownInfoByID(COOL_MINE_WORKER);
    const int64_t interval = mineOutputSeconds(GetCardMgr().units, overseers ? overseers->Flag[MINE_LEVEL] : 0);
    if (!output || !overseers) return interval;
    return ((output->OccurTime - gameTime()) % interval + interval) % interval;
}

static void onTreasureLevel(int64_t error, const Value&, const BasicRecord*) {
    if (!refused(error, {{NO_TREASURE_PLACE, "没有该上阵位置"}, {ERROR_NOTENOUGH_MONEY, "金币不足"}}, "错误代码："))
        LevelupWorkTreasureCallback();
}

// Handles the answer to the automatic collection. A refusal isn't shown, because the player hasn't asked for anything.
static void HandleAutoGetMineCallback(int64_t error, const Value& extra, const BasicRecord*) {
    if (error != 0) return;
    autoGetMineCallback(extra);
}

void loadMineRequests() {
    const std::map<int64_t, const char*> CANNOT_PAY{{ERROR_NOTENOUGH_GOLD, "钻石不足"},
                                                    {ERROR_NOTENOUGH_MONEY, "金币不足"}};
    basicInfo::registerNotify("LevelupWorkTreasure", onTreasureLevel);
    basicInfo::registerNotify("autoGetMine", HandleAutoGetMineCallback);
    basicInfo::registerNotify("revive", [](int64_t error, const Value& extra, const BasicRecord*) {
        if (!refusedInWords(error, extra)) ReviveCallback(extra);
    });
    // clang-format off
    registerReplies<basicInfo>({
        {"AddWorkTreasureCount", &AddWorkTreasureCountCallback, {{ERROR_NOTENOUGH_GOLD, "钻石不足"}, {NO_MORE_PLACES, "上阵位置已达最大值"}}, "错误代码："},
        {"setWorkTreasure", &setWorkTreasureCallback, {{NO_TREASURE_PLACE, "没有该上阵位置"}}, "错误代码："},
        {"AdvanceWorkTreasure", &AdvanceWorkTreasureCallback, {{NO_TREASURE_PLACE, "没有该上阵位置"}, {ERROR_NOTENOUGH_MONEY, "金币不足"}}, "错误代码："},
        {"levelUpMineGet", &levelUpMineGetCallback, CANNOT_PAY},
        {"levelUpMineWorker", &levelUpMineWorkerCallback, CANNOT_PAY},
        {"levelUpMineStorage", &levelUpMineStorageCallback, CANNOT_PAY},
        {"getMoneyFromMine", &getMoneyFromMineCallback},
        {"refreshHuntTreasure", &refreshHuntTreasureCallback,
         {{HUNT_RUNS, "数据错误"}, {HUNTS_USED_UP, "寻宝次数不足"}, {NO_REFRESH_CARD, "宝藏刷新卡不足"}, {TREASURE_AT_TOP, "宝藏已达到最大级别"}}},
        {"startHuntTreasure", &startHuntTreasureCallback},
        {"useFriendAssistCard", &useFriendAssistCardCallback,
         {{NO_HELP_CARD, "好友帮助卡数量不足"}, {HELPERS_COMPLETE, "本次寻宝好友帮助卡使用次数达到上限"}}},
        {"getHuntTreasure", &getHuntTreasureCallback, {{HUNT_NOT_BEGUN, "寻宝还未开始"}, {HUNT_NOT_OVER, "寻宝还未结束"}}},
        {"requestHelpHuntTreasure", &requestHelpHuntTreasureCallback, {{NO_HUNT_TO_HELP, "数据错误"}, {FRIEND_ASKED, "已发送请求"}}},
        {"refreshHuntUI", &refreshHuntUICallback},
    });
    // clang-format on
}
