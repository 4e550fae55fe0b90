#include "home/mine/mine_requests.h"

#include "heroes/card_mgr.h"
#include "home/mine/mine_rules.h"
#include "profile/cooldown.h"
#include "runtime/game_clock.h"

int64_t getAutoMineTime() {
    const CooldownRecord* output = GetCooldownMgr().GetCoolDownInfoByID(COOL_MINE_GET);
    const CooldownRecord* overseers = GetCooldownMgr().GetCoolDownInfoByID(COOL_MINE_WORKER);
    const int64_t interval = mineOutputSeconds(GetCardMgr().units, overseers ? overseers->Flag[MINE_LEVEL] : 0);
    if (!output || !overseers) return interval;
    return ((output->OccurTime - gameTime()) % interval + interval) % interval;
}

static void onTreasureLevel(int64_t error, const Value&, const BasicRecord*) {
    if (!refused(error, {{1, "没有该上阵位置"}, {402, "金币不足"}}, "错误代码：")) LevelupWorkTreasureCallback();
}

// Handles the answer to the automatic collection. A refusal isn't shown, because the player hasn't asked for anything.
static void HandleAutoGetMineCallback(int64_t error, const Value& extra, const BasicRecord*) {
    if (error != 0) return;
    autoGetMineCallback(extra);
}

void loadMineRequests() {
    const std::map<int64_t, const char*> TOO_LITTLE{{401, "钻石不足"}, {402, "金币不足"}};
    basicInfo::registerNotify("LevelupWorkTreasure", onTreasureLevel);
    basicInfo::registerNotify("autoGetMine", HandleAutoGetMineCallback);
    // clang-format off
    registerReplies<basicInfo>({
        {"revive", &ReviveCallback, {}, "错误代码："},
        {"AddWorkTreasureCount", &AddWorkTreasureCountCallback, {{401, "钻石不足"}, {1, "上阵位置已达最大值"}}, "错误代码："},
        {"setWorkTreasure", &setWorkTreasureCallback, {{1, "没有该上阵位置"}}, "错误代码："},
        {"AdvanceWorkTreasure", &AdvanceWorkTreasureCallback, {{1, "没有该上阵位置"}, {402, "金币不足"}}, "错误代码："},
        {"levelUpMineGet", &levelUpMineGetCallback, TOO_LITTLE},
        {"levelUpMineWorker", &levelUpMineWorkerCallback, TOO_LITTLE},
        {"levelUpMineStorage", &levelUpMineStorageCallback, TOO_LITTLE},
        {"getMoneyFromMine", &getMoneyFromMineCallback},
        {"refreshHuntTreasure", &refreshHuntTreasureCallback,
         {{-1, "数据错误"}, {-2, "寻宝次数不足"}, {-3, "宝藏刷新卡不足"}, {-4, "宝藏已达到最大级别"}}},
        {"startHuntTreasure", &startHuntTreasureCallback},
        {"useFriendAssistCard", &useFriendAssistCardCallback,
         {{-1, "好友帮助卡数量不足"}, {-2, "本次寻宝好友帮助卡使用次数达到上限"}}},
        {"getHuntTreasure", &getHuntTreasureCallback, {{-1, "寻宝还未开始"}, {-2, "寻宝还未结束"}}},
        {"requestHelpHuntTreasure", &requestHelpHuntTreasureCallback, {{-1, "数据错误"}, {-2, "已发送请求"}}},
        {"refreshHuntUI", &refreshHuntUICallback},
    });
    // clang-format on
}
