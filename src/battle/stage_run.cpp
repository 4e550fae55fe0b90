#include "battle/stage_run.h"

#include "battle/result_upload.h"
#include "engine/director.h"
#include "modes/stage_run.h"
#include "profile/basic_info.h"

namespace {
constexpr double roundAnimaDura = 2, MASK_SECONDS = 0.5;
constexpr int GUARD_BOSS = 100000;  // its row, less its number
}  // namespace

StageRun::StageRun(std::shared_ptr<GameScene> given) : world(std::move(given)) {
    world->currRound = int(std::clamp<int64_t>(GetBasicInfo().unit.MaxMap - STAGE_KEY, 1, LAST_STAGE));
    world->checkNextRound = [this](int losingSide) { checkNextRound(losingSide); };
    world->afterCards = [this] { roundUpdate(); };
}

// What falls during the change, to a skill still on its way, decides nothing more.
void StageRun::checkNextRound(int losingSide) {
    if (isInRoundAnima) return;
    if (world->combatType != CombatTypeMap) {
        world->finish(losingSide);
        return showResultLayer(*world, losingSide);
    }
    for (Card* card : world->cards) {
        if (card->isDead()) continue;
        card->removeAllBuffs();
        card->stay();
        card->isGoingNextRound = true;
    }
    isInRoundAnima = true;
    roundAnimaTime = 0;
    const bool won = losingSide == CardGroupEnemy;
    world->currRound = std::clamp(world->currRound + (won ? 1 : -1), 1, LAST_STAGE);
    UploadBattleInfo(*world, world->currRound, won, 1, 0);
}

void StageRun::roundUpdate() {
    if (!isInRoundAnima) return;
    roundAnimaTime += MINFPSTIME;
    if (!isInRoundMask && roundAnimaTime >= roundAnimaDura - MASK_SECONDS) {
        isInRoundMask = true;
        if (mask) mask(true);
    }
    if (roundAnimaTime >= roundAnimaDura) restart(world->currRound);
}

void StageRun::restart(int stage) {
    isInRoundAnima = isInRoundMask = false;
    world->currRound = stage;
    world->createCombatCards();
    if (mask) mask(false);
}

void StageRun::revive() { restart(1); }
void StageRun::reStartMapCombatForground() { restart(int(std::clamp<int64_t>(GetBasicInfo().unit.MaxMap - STAGE_KEY, 1, LAST_STAGE))); }

void StageRun::startDekaronCombat(int64_t key) {
    if (world->combatType == CombatTypeMap) leftStage = world->currRound;
    isInRoundAnima = isInRoundMask = false;
    world->combatType = CombatTypeDekaron;
    world->MissionID = GUARD_BOSS + key % 1000;
    world->combatData.wayPoint = key;
    world->currRound = 0;
    world->createCombatCards();
}

void StageRun::reStartMapCombat() {
    if (world->combatType == CombatTypeMap) return;
    world->combatType = CombatTypeMap;
    world->combatData.wayPoint = 0;
    world->currRound = leftStage;
    world->setSides({}, {});
    if (mask) mask(true);
    director().after(MASK_SECONDS, [run = weak_from_this()] {
        if (auto live = run.lock()) live->restart(live->world->currRound);
    });
}
