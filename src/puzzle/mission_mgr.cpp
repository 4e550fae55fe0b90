#include "puzzle/mission_mgr.h"

#include "ui/replies.h"

namespace puzzle {

void loadMissionMgr() {
    missionMgr::construct();
    missionMgr::registerNotify("init");
    registerReplies<missionMgr>({{"RestartRescue", &missionReCallBack}, {"GetRewardRescue", &missionCallback}});
}

}  // namespace puzzle
