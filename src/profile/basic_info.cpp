#include "profile/basic_info.h"

void loadBasicInfo() {
    basicInfo::construct();
    basicInfo::registerNotify("init");
    basicInfo::registerNotify("addMoney");
    basicInfo::registerNotify("addGold");
    basicInfo::registerNotify("addCup");
    basicInfo::registerNotify("setRookie");
}
