#include "quests/guide/guide_run.h"

#include "battle/sides.h"
#include "guild/union/my_union.h"
#include "guild/union/union_list.h"
#include "heroes/card_record.h"
#include "heroes/raise_prices.h"
#include "heroes/soul_layer.h"
#include "home/coin_info.h"
#include "home/side_menu.h"
#include "items/bag_screen.h"
#include "quests/guide/guide_popup.h"
#include "quests/guide/guide_scripts.h"
#include "quests/guide/guide_tasks.h"
#include "quests/quest_screen.h"
#include "quests/sign_in_screen.h"
#include "shop/currency_shops.h"
#include "social/friends_screen.h"
#include "social/mail_screen.h"

namespace {
// Closes all windows that could cover a step of the guide.
void closeOtherLayers() {
    closeMailLayer();
    closeQuestLayer();
    closeBagLayer();
    closeFriendLayer();
    closeUnionLayer();
    closeMyUnionLayer();
    closeOtherShopLayer();
    closeDailyCheckLayer();
    const int64_t step = GetBasicInfo().unit.RookieStep;
    if (step < STEP_SOUL_LEVEL || step > STEP_SOUL_SKILL) closeSoulLayer();
    SMGui10_01();
}

// True for steps that don't start by themselves, but wait for a stage or a tap.
bool waitsForPlayer(int64_t step) {
    static constexpr int64_t WAITING[] = {STEP_RECRUIT,     STEP_STAR_UP,     STEP_GUARD_BOSS, STEP_SKILL_LEVEL,
                                          STEP_CITY_RETURN, STEP_MEDAL_LEVEL, STEP_ARENA,      STEP_SOUL_LEVEL,
                                          STEP_TRIAL_DRAW,  STEP_MINE,        STEP_EQUIP,      STEP_STRENGTHEN,
                                          STEP_TOWER_ARMY};
    return std::ranges::binary_search(WAITING, step);
}

// True if the player's idle gold pays for ten levels of a marching hero.
bool canPayForLevels() {
    constexpr int64_t LEVELS = 10;
    return std::ranges::any_of(fightingHeroes(0), [](const CardRecord* hero) {
        return hero->TempLevel + LEVELS <= CardMaxTempLevel &&
               GetCoinInfo().covers(getTempLevelupCost(getCardStar(hero->DataID), hero->TempLevel, LEVELS));
    });
}

Declared<int64_t> offeredStep;  // the step for which the finger has pointed to the banner since the login
}  // namespace

void startRookieStep(int64_t step) {
    if (NoRookie || guideTable->currStep == step || !guideScene()) return;
    const auto task = getCurrentGuideTaskTable();
    if (!task || !stageIsCleared(*task)) return;
    closeOtherLayers();
    guide::Script script = rookieScript(step);
    if (script.empty()) return;
    guideTable->currStep = step;
    guide::run(std::move(script));
}

void guardBossHasWon() {
    stopGuide();
    guideTable->teamIsTooWeak = true;
    startRookieStep(STEP_GUARD_BOSS);
}

void checkTeamStrength() {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    if (!guideTable->teamIsTooWeak) return;
    if (runHasFallenBack() || (step == STEP_GUARD_BOSS && !wouldBeatGuardBoss(1))) {
        // The last levels have used up the idle gold. The guide leads to new ones as soon as they can be paid for.
        if (canPayForLevels()) leadToLevels();
        return;
    }
    stopGuide();
    guideTable->teamIsTooWeak = false;
    startRookieStep(step);
}

void resumeGuide() {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    if (step <= 0 || guideIsLeading()) return;
    // The guide step about the return to the city starts as soon as the player's army can't advance any more.
    if (cityReturnIsDue() || !waitsForPlayer(step)) startRookieStep(step);
    else offerGuideTask();
}

void offerGuideTask() {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    const auto task = getCurrentGuideTaskTable();
    if (NoRookie || step < STEP_HERO_LEVEL || guideTipIsOpen()) return;
    if (!task || task->isGet || !stageIsCleared(*task)) return;
    if (task->isFinished ? guideIsLeading() : GuideTipTable->hasReceived || *offeredStep == step) return;
    *offeredStep = step;
    pointToBanner();
}

// Also resets the current guide step, so that it starts again when the player returns to the main screen.
void stopGuide() {
    guide::stop();
    guideTable->currStep = 0;
}

bool guideIsLeading() { return guide::isRunning(); }

void loadGuideRun() {
    rookieStepReached = [](int64_t step) {
        // Guide steps that don't start right after the step before. A tap, a stage or an opened screen starts them.
        static constexpr std::array<int64_t, 32> STARTED_ELSEWHERE{
            STEP_FIRST_STUNT, STEP_FIRST_TASK,        STEP_FIRST_STAGES,   STEP_HERO_LEVEL,
            STEP_IDLE_OPEN,   STEP_RECRUIT,           STEP_RECRUIT_SECOND, STEP_THIRD_PLACE,
            STEP_STAR_UP,     STEP_CLAIM_STAR_UP,     STEP_GUARD_BOSS,     STEP_CLAIM_GUARD_BOSS,
            STEP_SKILL_LEVEL, STEP_CLAIM_SKILL_LEVEL, STEP_CITY_RETURN,    STEP_CLAIM_CITY_RETURN,
            STEP_MEDAL_LEVEL, STEP_CLAIM_MEDAL_LEVEL, STEP_ARENA,          STEP_CLAIM_ARENA,
            STEP_SOUL_LEVEL,  STEP_SOUL_ADVANCE,      STEP_SOUL_SKILL,     STEP_TRIAL_DRAW,
            STEP_TRIAL_FIGHT, STEP_CLAIM_TRIAL,       STEP_MINE,           STEP_EQUIP,
            STEP_CLAIM_EQUIP, STEP_STRENGTHEN,        STEP_TOWER_ARMY,     STEP_CLAIM_TOWER};
        // After a recruitment the player first sees the new hero, and after a claim the reward. The next step then
        // starts by itself.
        const bool recruits =
            guideIsLeading() && (guideTable->currStep == STEP_RECRUIT || guideTable->currStep == STEP_RECRUIT_SECOND);
        if (recruits || guideTipIsOpen() || std::ranges::binary_search(STARTED_ELSEWHERE, step)) return;
        startRookieStep(step);
    };
}
