#include "home/dungeon_mgr.h"

#include "ui/network_wait.h"
#include "ui/toast.h"

void dungeonMgr::DungeonCutTime(int64_t dungeon) const {
    ShowNetWorking();
    sendServer("cutTime2", dungeon);
}

void dungeonMgr::onCutTime(int64_t error, const Value& extra) {
    if (error) showTip("错误代码：" + std::to_string(error));
    else if (DungeonCutTimeCallBack) DungeonCutTimeCallBack(extra);
}

void loadDungeonMgr() {
    dungeonMgr::construct();
    dungeonMgr::registerNotify("init");
    dungeonMgr::registerNotify("cutTime2", &dungeonMgr::onCutTime);
}
