// Sets up the main screen and idle growth at the start.
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "home/main_scene.h"

void loadHome() {
    loadHangupMgr();
    loadCoinInfo();
    loadMainScene();
}
