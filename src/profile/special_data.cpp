#include "profile/special_data.h"

void loadSpecialData() {
    specialDataMgr::construct();
    specialDataMgr::registerNotify("init");
    specialRankMgr::construct();
    specialRankMgr::registerNotify("init");
}
