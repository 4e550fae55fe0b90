#include "home/town/dungeon_mgr.h"

#include "battle/result_upload.h"
#include "runtime/game_clock.h"
#include "ui/network_wait.h"
#include "ui/toast.h"

void dungeonMgr::DungeonCutTime(int64_t dungeon) const {
    ShowNetWorking();
    sendServer("cutTime2", dungeon);
}

dungeonMgr::Rewards dungeonMgr::GetNumOfDungeonRewardCanGet() const {
    Rewards rewards;
    for (auto& [index, dungeon] : units) {
        if (dungeon.EnemyIndex == 0) continue;
        if (dungeon.EnemyEndTime > gameTime()) rewards.lastEnd = std::max(rewards.lastEnd, dungeon.EnemyEndTime);
        else if (rewards.ready++ == 0) rewards.firstReady = index;
    }
    rewards.allDone = rewards.ready > 0 && rewards.lastEnd == 0;
    return rewards;
}

void dungeonMgr::onCutTime(int64_t error, const Value& extra) {
    if (error) showTip("错误代码：" + std::to_string(error));
    else DungeonCutTimeCallBack(extra);
}

void loadDungeonMgr() {
    dungeonMgr::construct();
    dungeonMgr::registerNotify("init");
    registerReplies<dungeonMgr>({resultReply("upload", DugeonUploadCallBack)});
    dungeonMgr::registerNotify("cutTime2", &dungeonMgr::onCutTime);
}
