#include "modes/campaign/map_mgr.h"

#include "battle/result_upload.h"
#include "battle/stage_run.h"
#include "dialogs/purchases.h"
#include "heroes/card_mgr.h"
#include "host/analytics.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/stage_run.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "profile/basic_info.h"
#include "puzzle/level_requests.h"
#include "puzzle/progress.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_state.h"
#include "runtime/game_clock.h"

void mapMgr::UploadPVE(Value result) {
    result["wayPoint"] = integer(field(result, "wayPoint")) + STAGE_KEY;
    results.push_back(result);
    if (result.contains("MissionID")) ShowNetWorking();
    sendServer("upload", result);
}

void mapMgr::repeatUploads() const {
    for (auto& result : results) sendServer("upload", result);
}

void mapMgr::KillBossDrop(int64_t stage, Answered drop) {
    constexpr int64_t LOST = 20;  // seconds after which an answer is considered lost, because the connection was broken
    while (!drops.empty() && gameTime() - drops.front().asked > LOST) drops.pop_front();
    drops.push_back({std::move(drop), gameTime()});
    sendServer("KillBossDrop", STAGE_KEY + stage);
}

void mapMgr::onUpload(int64_t error, const Value& extra) {
    if (puzzle::playsPuzzle()) return puzzle::levelUploadAnswered(error, extra);
    const bool isCampaign = !results.empty() && results.front().contains("MissionID");
    if (!results.empty()) results.pop_front();
    if (isCampaign) return refused(error, {}, "错误代码：") ? leaveRefusedFight() : CampaignUploadCallBack(extra);
    if (error != 0) {  // after a refusal, the fights continue at the stage that the server has stored
        if (auto run = gStageRun.lock(); run && results.empty()) run->reStartMapCombatForground();
        return;
    }
    MapUploadCallback();
}

void mapMgr::onKillBossDrop(int64_t error, const Value& extra) {
    if (drops.empty()) return;
    Answered drop = std::move(drops.front().shown);
    drops.pop_front();
    if (error == 0 && drop) drop(extra);
}

void mapMgr::PVEReadyGo(int64_t mission) {
    if (refused(whyStageIsShut(mission))) return;
    const int64_t mode = modeOfMission(mission), key = getKeyWithDataID(mission);
    if (!GetBasicInfo().hasStamina(Repository.Mission[mission]->Consume, gameTime()) &&
        !lessonsLeadTo(GetBasicInfo().unit, units, key))
        return ShowBuyStaminaTip();
    request("readyGo", mission, mode);
}

int64_t getFirstNotFullStar() {
    for (auto& [key, stage] : GetMapMgr().units)
        if (stage.honorPve == 1 || stage.honorPve == 2) return missionOfKey(key);
    return 0;
}

static void campaignAllowed(int64_t error, const Value& extra, const MapRecord*) {
    if (puzzle::playsPuzzle()) return puzzle::levelStartCallback(error);
    if (refused(error, {}, "错误代码：")) return;
    analyticsMission("推图" + std::to_string(integer(field(extra, "key"))), "begin");
    CheckCardsBeforeFighting(ArmyType_Campaign);
    RefreshAfterReadyGo(extra);
}

void loadMapMgr() {
    mapMgr::construct();
    mapMgr::registerNotify("init");
    mapMgr::registerNotify("update");
    mapMgr::registerNotify("readyGo", campaignAllowed);
    mapMgr::registerNotify("upload", &mapMgr::onUpload);
    registerReplies<mapMgr>({{"clean", &CleanCallback},
                             {"resetPlayCount", &ResetPlayCountCallBack},
                             {"getStarReward", &GetStarRewardCallBack},
                             {"getBoxReward", &GetBoxRewardCallBack}});
    mapMgr::registerNotify("KillBossDrop", &mapMgr::onKillBossDrop);
}
