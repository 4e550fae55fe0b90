#include "heroes/card_mgr.h"

void loadCardMgr() {
    cardMgr::construct();
    cardMgr::registerNotify("init");
    cardMgr::registerNotify("get");
    cardMgr::registerNotify("revive");
}
