#include "profile/basic_info.h"

#include "net/packet_cache.h"
#include "ui/network_wait.h"

Notice basicInfo::receiveNotice(int64_t, const Value&) const { return {}; }

void basicInfo::SendUUIDChanges(const std::string& before, const std::string& now) const {
    dlog("basicInfo SendUUIDChanges old:%s new:%s", before.c_str(), now.c_str());
}

void basicInfo::initData() {
    UpdateToFile();
    packetCacheMgr::current().ResetPacketCache(unit.PacketId);
}

template <class... Arguments>
void basicInfo::request(const std::string& operation, const Arguments&... arguments) const {
    ShowNetWorking();
    sendServer(operation, arguments...);
}
void basicInfo::JustCheckNet() const { request("checkNet"); }
void basicInfo::BuyMoneyWithGold(Value purchases) const { request("buyMoney", purchases); }
void basicInfo::BuyStaminaWithGold(int64_t stamina, int64_t cost) const { request("buyStamina", stamina, cost); }
void basicInfo::UseStaminaBottle(int kind) const { request("useStaminaBottle", kind); }
void basicInfo::GetShareReward() const { request("GetShareReward"); }
void basicInfo::BuySkillPointWithGold(int64_t points, int64_t cost) const { request("buySkillPoint", points, cost); }
void basicInfo::AddWorkCardCount() const { request("AddWorkCardCount"); }

// The answers of the purchase dialogs go to the slot that the open one has filled.
template <AnswerSlot& slot>
void basicInfo::tell(int64_t error, const Value& extra) {
    if (auto answered = slot) answered(error, extra);  // a copy: it may empty its slot
}

void loadBasicInfo() {
    basicInfo::construct();
    registerReplies<basicInfo>({{"checkNet", &CheckNetCallback, ONCE}});
    basicInfo::registerNotify("init", &basicInfo::initData);
    basicInfo::registerNotify("addMoney");
    basicInfo::registerNotify("addGold");
    basicInfo::registerNotify("addCup");
    basicInfo::registerNotify("setRookie");
    basicInfo::registerNotify("BuyStamina");
    basicInfo::registerNotify("StaminaInfiniteBuy");
    basicInfo::registerNotify("GetShareReward");
    basicInfo::registerNotify("buyMoney", &basicInfo::tell<handleBuyMoneyCallBack>);
    basicInfo::registerNotify("buyStamina", &basicInfo::tell<handleBuyStaminaCallBack>);
    basicInfo::registerNotify("useStaminaBottle", &basicInfo::tell<handleUseStaminaBottleCallBack>);
    basicInfo::registerNotify("buySkillPoint", &basicInfo::tell<handleBuySkillPointCallBack>);
    registerReplies<basicInfo>({
        {"AddWorkCardCount", &AddWorkCardCountCallback, ONCE, {{401, "钻石不足"}, {1, "上阵位置已达最大值"}}, "错误代码："},
    });
    basicInfo::registerNotify("sendEnterBackgroundTime");
    basicInfo::registerNotify("sendEnterForegroundTime");
}
