#include "modes/campaign/map_mgr.h"

#include "battle/stage_run.h"
#include "modes/campaign/stage_run.h"
#include "net/connection.h"
#include "profile/red_points.h"
#include "puzzle/level_record.h"
#include "runtime/game_clock.h"

void mapMgr::UploadPVE(Value result) {
    result["wayPoint"] = integer(field(result, "wayPoint")) + STAGE_KEY;
    results.push_back(result);
    sendServer("upload", result);
}

void mapMgr::repeatUploads() const {
    for (auto& result : results) sendServer("upload", result);
}

void mapMgr::KillBossDrop(int64_t stage, Answered drop) {
    constexpr int64_t LOST = 20;  // seconds after which an answer won't come: the connection broke meanwhile
    while (!drops.empty() && gameTime() - drops.front().asked > LOST) drops.pop_front();
    drops.push_back({std::move(drop), gameTime()});
    sendServer("KillBossDrop", STAGE_KEY + stage);
    InitIsShowRedPoint_Hangup();
}

void mapMgr::onUpload(int64_t error) {
    if (!results.empty()) results.pop_front();
    if (results.empty()) ReConnectToCheckViewCallBack.clear();
    puzzle::levelRecordAnswered(error);
    // The server knows the run at another stage: it goes on there.
    if (auto run = gStageRun.lock(); error != 0 && results.empty() && run) run->reStartMapCombatForground();
    MapUploadCallback();
}

void mapMgr::onKillBossDrop(int64_t error, const Value& extra) {
    if (drops.empty()) return;
    Answered drop = std::move(drops.front().shown);
    drops.pop_front();
    if (error == 0 && drop) drop(extra);
}

void loadMapMgr() {
    mapMgr::construct();
    mapMgr::registerNotify("init");
    mapMgr::registerNotify("update");
    mapMgr::registerNotify("upload", &mapMgr::onUpload);
    mapMgr::registerNotify("KillBossDrop", &mapMgr::onKillBossDrop);
}
