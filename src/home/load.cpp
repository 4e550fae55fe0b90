// Registers the main screen and the idle tasks at startup.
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
