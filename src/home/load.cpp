// Sets up the main screen and idle growth at the start.
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "home/main_scene.h"
#include "home/player_info.h"

void loadHome() {
    loadHangupMgr();
    loadCoinInfo();
    loadMainScene();
    loadPlayerInfo();
}
