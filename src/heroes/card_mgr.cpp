// Sends the client's requests about the player's heroes, and handles the server's answers.
#include "heroes/card_mgr.h"

#include "heroes/card_record.h"
#include "heroes/rest_rules.h"
#include "net/network_wait.h"
#include "runtime/result_codes.h"

cardMgr& GetCardMgr() { return cardMgr::current(); }

template <class... Arguments>
void cardMgr::request(const std::string& operation, Arguments&&... arguments) const {
    ShowNetWorking();
    sendServer(operation, std::forward<Arguments>(arguments)...);
}

void cardMgr::sendUdpateCardQuality(int64_t hero) const { request("updateCardQuality", hero); }
void cardMgr::sendUdpateCardStar(int64_t hero) const { request("updateCardStar", hero); }
void cardMgr::sendUpLvCardSkill(int64_t hero, int skill) const { request("upSkill", hero, skill); }
void cardMgr::UpFlagLevel(int64_t ensign) const { request("flagLevel", ensign); }
void cardMgr::UpFlagQulity(int64_t ensign) const { request("flagQuality", ensign); }
void cardMgr::HandleFlagSkill(int64_t ensign, int skill) const { request("flagSkill", ensign, skill); }
void cardMgr::Refine(int64_t hero) const { request("Refine", hero); }
void cardMgr::SaveRefineResult(int64_t hero) const { request("SaveRefineResult", hero); }
void cardMgr::sendCardPracticing(int64_t hero, int mode, int place) const { request("practicing", hero, mode, place); }
void cardMgr::RecruitCard(int64_t dataId) const { request("recruit", dataId); }
void cardMgr::Resurrection(int64_t hero) const { request("resurrection", hero); }
void cardMgr::StrenSoul(int64_t hero, int64_t rateSteps) const { request("soul", hero, rateSteps); }
void cardMgr::HandleUpLevel(int64_t hero, int64_t levels) const { request("upLevel", hero, levels); }
void cardMgr::HandleAdvance(int64_t hero, int mode) const { request("Advance", hero, mode); }
void cardMgr::HandleStarUp(int64_t hero) const { request("StarUp", hero); }

void cardMgr::sendUdpateCardExp(int64_t hero, const std::map<int64_t, int64_t>& goods, bool wait) const {
    Value used = Value::object();
    for (auto& [id, count] : goods) used[std::to_string(id)] = count;
    if (wait) ShowNetWorking();
    sendServer("updateCardExp", hero, used, wait);
}

void cardMgr::handleupTempLevel(int64_t hero, int64_t levels) const { request("upTempLevel", hero, levels); }

void cardMgr::setCardisWork(int64_t hero, int64_t isWork) const { request("setisWork", hero, isWork); }

void cardMgr::HandleSkillLevelup(int64_t hero, int64_t presses, int64_t points) const {
    if (presses > 0) request("skillLevelup", hero, presses, points);
    else request("skillLevelup", hero);
}

namespace {

void registerChange(const char* operation, Slot<int64_t, Value, CardRecord>& slot, bool refusalsToo) {
    cardMgr::registerNotify(operation, [=, &slot](int64_t error, const Value& extra, const CardRecord* old) {
        if (!refusalsToo && refused(error, {}, "错误代码")) return;
        slot(error, extra, old ? *old : CardRecord());
    });
}

void onUpdateCardExp(int64_t error, const Value&, const CardRecord*) {
    if (refused(error, {}, "错误代码")) return;
    StrengthenRefreshCallback();
    StrengthenRefreshCallback2();
}

void onStarUp(int64_t error, const Value& extra, const CardRecord*) {
    if (refused(error, {{ERROR_NOTENOUGH_GOLD, "钻石不足"}, {TOP_STAR_REACHED, "达到最高星级"}}, "错误代码") ||
        refusedInWords(0, extra))
        return;
    HandleStarUpCallback();
}

void onGet(int64_t, const Value& extra, const CardRecord*) { refusedInWords(0, extra); }

}  // namespace

void loadCardMgr() {
    cardMgr::construct();
    for (const char* records : {"init", "cardLvUp"}) cardMgr::registerNotify(records);
    registerChange("updateCardQuality", UpdateCardQualityCallback, false);
    registerChange("updateCardStar", UpdateCardSatrCallback, false);
    registerChange("upSkill", UpCardSkillLvCallback, false);
    registerChange("Refine", handleRefine, true);
    registerChange("SaveRefineResult", handleSaveRefineResult, true);
    cardMgr::registerNotify("updateCardExp", onUpdateCardExp);
    cardMgr::registerNotify("StarUp", onStarUp);
    cardMgr::registerNotify("get", onGet);
    // clang-format off
    registerReplies<cardMgr>({
        {"flagLevel",    &UpFlagLevelCallBack},
        {"flagQuality",  &UpFlagQualityCallBack},
        {"flagSkill",    &HandleFlagSkillCallBack},
        {"practicing",   &CardPracticingCallBack},
        {"recruit",      &HandleRecruitCallBack},
        {"resurrection", &HandleResurrectionCallBack},
        {"soul",         &HandleStrenSoulCallBack},
        {"revive",       &HandleCardReviveCallBack},
        {"upTempLevel",  &HandleupTempLevelCallBack, {{TOO_LITTLE, "铜钱不足"}}},
        {"setisWork",    &HandleSetisWorkCallBack, {{MARCH_PLACES_TAKEN, "上阵武将已达到最大数量"}, {MARCH_IS_FULL, "上阵人数已达上限"}}},
        {"upLevel",      &HandleUpLevelCallback, {{TOO_LITTLE, "勋章不足"}, {NO_SUCH_HERO, "没有该武将"}}, "错误代码"},
        {"Advance",      &HandleAdvanceCallback, {{TOO_LITTLE, "武魂石不足"}, {ERROR_NOTENOUGH_GOLD, "钻石不足"}}, "错误代码"},
        {"skillLevelup", &HandleSkillLevelupCallback, {{TOO_LITTLE, "技能书不足"}}, "错误代码"},
    });
    // clang-format on
}
