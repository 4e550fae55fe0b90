#include "modes/challenges/tower_requests.h"

#include "battle/result_upload.h"
#include "heroes/card_mgr.h"
#include "host/analytics.h"
#include "modes/challenges/attempts.h"
#include "net/replies.h"
#include "profile/army_mgr.h"

namespace {
void onTowerData(int64_t error, const Value& extra, const BasicRecord*) {
    if (const std::string why = text(field(extra, "error")); !why.empty()) return tellPlayer(why);
    if (refused(error)) return;
    GetTowerDataCallBack(extra);
    if (const std::string tip = text(field(extra, "showTip")); !tip.empty()) tellPlayer(tip);
}

void onReadyGo(int64_t error, const Value& extra, const BasicRecord*) {
    if (refused(error, {{NO_TOWER_FIGHTS, "挑战次数不足"}})) return;
    analyticsMission("无尽之塔" + std::to_string(integer(field(extra, "floor"))), "begin");
    if (!TowerReadyGoCallBack) return;
    CheckCardsBeforeFighting(ArmyType_Tower);
    TowerReadyGoCallBack(extra);
}

void onTowerUpload(int64_t error, const Value& extra, const BasicRecord*) {
    answerReply(resultReply("towerUpload", TowerUploadCallBack), error, extra);
    if (error != 0 || !flag(field(extra, "finished"))) return;
    analyticsEvent("挑战塔", {{"挑战塔通关层数", "通关第" + std::to_string(integer(field(extra, "floor"))) + "层"}});
}

void onReset(int64_t error, const Value&, const BasicRecord*) {
    if (!refused(error)) ResetTowerCallBack();
}
}  // namespace

void loadTowerRequests() {
    basicInfo::registerNotify("towerData", onTowerData);
    basicInfo::registerNotify("towerReadyGo", onReadyGo);
    basicInfo::registerNotify("towerUpload", onTowerUpload);
    basicInfo::registerNotify("resetTower", onReset);
    registerReplies<basicInfo>({
        {"towerClean", &TowerCleanCallBack},
        {"towerReward", &TowerRewardCallBack, {{NO_TOWER_REWARD, "请按顺序领取奖励"}}},
        {"inspire", &TowerInspireCallBack},
    });
}
