#include "profile/basic_info.h"

#include "net/packet_cache.h"

Notice basicInfo::receiveNotice(int64_t, const Value&) const { return {}; }

void basicInfo::initData() {
    UpdateToFile();
    packetCacheMgr::current().ResetPacketCache(unit.PacketId);
}

void loadBasicInfo() {
    basicInfo::construct();
    basicInfo::registerNotify("init", &basicInfo::initData);
    basicInfo::registerNotify("addMoney");
    basicInfo::registerNotify("addGold");
    basicInfo::registerNotify("addCup");
    basicInfo::registerNotify("setRookie");
    basicInfo::registerNotify("checkNet");
    basicInfo::registerNotify("sendEnterBackgroundTime");
    basicInfo::registerNotify("sendEnterForegroundTime");
}
