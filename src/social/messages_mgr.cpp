#include "social/messages_mgr.h"

void loadMessagesMgr() {
    messagesMgr::construct();
    messagesMgr::registerNotify("init");
}
