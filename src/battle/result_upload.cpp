#include "battle/result_upload.h"

#include "battle/stage_run.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "home/main_scene.h"
#include "modes/city_map_mgr.h"
#include "modes/map_mgr.h"
#include "net/connection.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

namespace {

constexpr double END_SECONDS = 2;
constexpr int64_t CHALLENGE_SCORE = 1000;

std::function<void()> reportOf(const GameScene& world, int64_t wayPoint, bool finish, int64_t releases) {
    Value result{{"wayPoint", wayPoint}, {"finish", finish}, {"combatType", world.combatType}, {"releaseEnsignCount", releases}};
    switch (world.combatType) {
        case CombatTypeMap: return [=] { GetMapMgr().UploadPVE(result); };
        case CombatTypeDekaron:
            result["score"] = CHALLENGE_SCORE;
            return [=] { GetCityMapMgr().UploadPVE(result); };
        default: return {};
    }
}

void leaveRefusedFight() {
    auto run = gStageRun.lock();
    if (run && run->world->combatType == CombatTypeDekaron) run->reStartMapCombat();
    else gotoMainScene();
}

}  // namespace

void UploadBattleInfo(const GameScene& world, int64_t wayPoint, bool finish, int64_t releaseEnsignCount, double delay) {
    auto report = reportOf(world, wayPoint, finish, releaseEnsignCount);
    if (!report) return;
    ReConnectToCheckViewCallBack = world.combatType == CombatTypeMap ? [] { GetMapMgr().repeatUploads(); } : report;
    if (delay > 0) director().after(delay, report);
    else report();
}

void showResultLayer(GameScene& world, int losingSide) {
    const bool finish = losingSide == CardGroupEnemy;
    g_CurrMusicFileName = finish ? "battle_win.mp3" : "battle_fail.mp3";
    if (GetIsMusicOn()) playMusic(g_CurrMusicFileName, false);
    world.isOver = true;
    UploadBattleInfo(world, world.combatData.wayPoint, finish, world.releaseEnsignCount, END_SECONDS);
}

Reply resultReply(const char* operation, CallbackSlot& slot) {
    return {.operation = operation, .slot = &slot, .other = "错误代码：", .refusal = leaveRefusedFight, .always = [] {
                ReConnectToCheckViewCallBack = nullptr;
            }};
}
