#include "puzzle/mission_mgr.h"

#include "net/replies.h"
#include "runtime/result_codes.h"

namespace puzzle {

void loadMissionMgr() {
    missionMgr::construct();
    missionMgr::registerNotify("init");
    registerReplies<missionMgr>({
        {"RestartRescue", &missionReCallBack, {{ERROR_KNOWN, "这个任务不需要重来"}}},
        {"GetRewardRescue", &missionCallback, {{ERROR_KNOWN, "任务还没有完成，或奖励已经领过了"}}},
    });
}

}  // namespace puzzle
