#include "home/coin_info.h"

void loadCoinInfo() {
    coinInfo::construct();
    coinInfo::registerNotify("init", &coinInfo::onUpdate);
    coinInfo::registerNotify("update", &coinInfo::onUpdate);
}
