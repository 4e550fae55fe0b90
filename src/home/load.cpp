// Sets up the main screen at startup. Registers the handlers of its buttons, and those of the server's answers about
// idle tasks and idle gold.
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
