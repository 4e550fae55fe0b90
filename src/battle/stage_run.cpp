#include "battle/stage_run.h"

#include "battle/result_upload.h"
#include "engine/director.h"
#include "modes/campaign/stage_run.h"
#include "profile/basic_info.h"

namespace {

constexpr double roundAnimaDura = 2, MASK_SECONDS = 15 * PerFrameTime;
constexpr int MaxRound = LAST_STAGE;
constexpr int GUARD_BOSS = 100000;  // guard boss n has the table row GUARD_BOSS + n

int recordedStage() { return int(std::clamp<int64_t>(GetBasicInfo().unit.MaxMap - STAGE_KEY, 1, MaxRound)); }

}  // namespace

StageRun::StageRun(std::shared_ptr<GameScene> given) : world(std::move(given)) {
    world->currRound = recordedStage();
    world->checkNextRound = [this](int losingSide) { checkNextRound(losingSide); };
    world->roundUpdate = [this] { roundUpdate(); };
}

// Called when a side has lost. During the change to another stage this has no effect: a skill may still be on its way
// and hit somebody.
void StageRun::checkNextRound(int losingSide) {
    if (isInRoundAnima) return;
    if (world->combatType != CombatTypeMap) {
        world->successAnimation(losingSide);
        return showResultLayer(*world, losingSide);
    }
    beforeRoundAnimation();
    const bool won = losingSide == CardGroupEnemy;
    if (!won) defeats = std::exchange(lostStage, world->currRound) == world->currRound ? defeats + 1 : 1;
    else if (world->currRound >= lostStage) lostStage = defeats = 0;
    world->currRound = std::clamp(world->currRound + (won ? 1 : -1), 1, MaxRound);
    UploadBattleInfo(*world, world->currRound, won, 1, 0);
}

void StageRun::beforeRoundAnimation() {
    for (Card* card : world->cards) {
        if (card->isDead()) continue;
        card->removeAllBuffs();
        card->stay();
        card->isGoingNextRound = true;
    }
    isInRoundAnima = true;
    roundAnimaTime = 0;
}

void StageRun::roundUpdate() {
    if (!isInRoundAnima) return;
    roundAnimaTime += MINFPSTIME;
    if (roundAnimaTime >= roundAnimaDura - MASK_SECONDS) setMask(true);
    if (roundAnimaTime >= roundAnimaDura) newRound();
}

void StageRun::setMask(bool closed) {
    if (std::exchange(isInRoundMask, closed) != closed && mask) mask(closed);
}

// Begins a stage. Ends the change from the stage before, and opens the gates that have covered it.
void StageRun::newRound() {
    isInRoundAnima = false;
    world->bossJiShaEffect(false);
    // The seed is set for each stage, because after some thousand numbers the generator falls into a short cycle in
    // which chances are wrong.
    world->random.SRANDOM(MathRandom(0, INT_MAX));
    world->createCombatCards();
    setMask(false);
}

void StageRun::goOnAt(int stage) {
    if (world->combatType != CombatTypeMap) return void(leftStage = stage);
    world->currRound = stage;
    newRound();
}

// Starts again at stage 1. Earlier defeats are forgotten, so that they don't trigger advice.
void StageRun::revive() {
    lostStage = defeats = 0;
    goOnAt(1);
}

void StageRun::reStartMapCombatForground() { goOnAt(recordedStage()); }

void StageRun::startDekaronCombat(int64_t key) {
    if (world->combatType == CombatTypeMap) leftStage = world->currRound;
    world->combatType = CombatTypeDekaron;
    world->MissionID = GUARD_BOSS + key % 1000;
    world->combatData.wayPoint = key;
    world->currRound = 0;
    newRound();
}

void StageRun::reStartMapCombat() {
    if (world->combatType == CombatTypeMap) return;
    world->combatType = CombatTypeMap;
    world->combatData.wayPoint = 0;
    world->currRound = leftStage;
    world->clearAllCards();
    if (resumed) resumed();
    setMask(true);
    director().after(MASK_SECONDS, [run = weak_from_this(), round = world->round] {
        if (auto live = run.lock(); live && live->world->round == round) live->newRound();
    });
}
