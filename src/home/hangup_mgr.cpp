#include "home/hangup_mgr.h"

void loadHangupMgr() {
    hangupMgr::construct();
    hangupMgr::registerNotify("init");
    hangupMgr::registerNotify("update");
    hangupMgr::registerNotify("revive");
    hangupMgr::registerNotify("getOfflineReward");
}
