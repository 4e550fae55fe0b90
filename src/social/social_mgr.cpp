#include "social/social_mgr.h"

void loadSocialMgr() {
    socialMgr::construct();
    socialMgr::registerNotify("init");
}
