// The guide's steps on the server: an operation that a step waits for raises `RookieStep`.
#include "heroes/card_record.h"
#include "profile/event_flags.h"
#include "quests/guide/guide_steps.h"
#include "quests/guide/guide_switch.h"
#include "quests/sign_rewards.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "runtime/repository.h"
#include "server/answers.h"
#include "server/answers/shops.h"
#include "server/line_ups.h"
#include "server/server.h"

namespace {
struct StepEnd {
    GuideStep step;
    SystemId system;
    const char* operation;
    bool (*done)(const Request&) = nullptr;  // whether this success is the one that counts
};

bool isRecruit(const Request& purchase) {
    return purchase.integer(1) > shopEvent(1) && purchase.integer(1) < shopEvent(2);
}
bool hasBeatenAGuard(const ServerPlayer& player) { return player.basic.read().MaxMap2 > 1001; }

// Steps that the client ends itself are missing. Those up to a claim belong to one guide task.
const StepEnd STEPS[] = {
    {STEP_FIRST_STAGES, SYS_MAP, "upload",
     [](const Request& r) { return r.player.basic.read().HistoryMaxMap >= 100006; }},
    {STEP_CLAIM_FIRST_STAGES, SYS_TASK, "getGuideTaskReward"},
    {STEP_HERO_LEVEL, SYS_CARD, "upTempLevel"},
    {STEP_CLAIM_HERO_LEVEL, SYS_TASK, "getGuideTaskReward"},
    {STEP_IDLE_OPEN, SYS_HANGUP, "hangupLevelup"},
    {STEP_IDLE_HARVEST, SYS_HANGUP, "manualHangup"},
    {STEP_IDLE_AUTOMATIC, SYS_HANGUP, "setAutoHangup"},
    {STEP_IDLE_AUTOMATIC, SYS_HANGUP, "setAutoHangupByGold"},
    {STEP_CLAIM_IDLE, SYS_TASK, "getGuideTaskReward"},
    {STEP_RECRUIT, SYS_PACKAGE, "buyItemInShop", isRecruit},
    {STEP_RECRUIT_SECOND, SYS_PACKAGE, "buyItemInShop", isRecruit},
    {STEP_THIRD_PLACE, SYS_BASIC, "AddWorkCardCount"},
    {STEP_DEPLOY, SYS_CARD, "setisWork", [](const Request& r) { return r.integer(2, 1) == 0; }},
    {STEP_CLAIM_RECRUIT, SYS_TASK, "getGuideTaskReward"},
    {STEP_STAR_UP, SYS_CARD, "StarUp"},
    {STEP_CLAIM_STAR_UP, SYS_TASK, "getGuideTaskReward"},
    {STEP_GUARD_BOSS, SYS_CITYMAP, "upload", [](const Request& r) { return hasBeatenAGuard(r.player); }},
    {STEP_CLAIM_GUARD_BOSS, SYS_TASK, "getGuideTaskReward"},
    {STEP_SKILL_LEVEL, SYS_CARD, "skillLevelup"},
    {STEP_CLAIM_SKILL_LEVEL, SYS_TASK, "getGuideTaskReward"},
    {STEP_CITY_RETURN, SYS_BASIC, "revive"},
    {STEP_CLAIM_CITY_RETURN, SYS_TASK, "getGuideTaskReward"},
    {STEP_MEDAL_LEVEL, SYS_CARD, "upLevel"},
    {STEP_CLAIM_MEDAL_LEVEL, SYS_TASK, "getGuideTaskReward"},
    {STEP_ARENA, SYS_BASIC, "arenaUpload"},
    {STEP_CLAIM_ARENA, SYS_TASK, "getGuideTaskReward"},
    {STEP_SOUL_LEVEL, SYS_CARD, "flagLevel"},
    {STEP_SOUL_ADVANCE, SYS_CARD, "flagQuality"},
    {STEP_CLAIM_SOUL, SYS_TASK, "getGuideTaskReward"},
    {STEP_TRIAL_DRAW, SYS_INSTANCE, "FBRefresh"},
    {STEP_TRIAL_FIGHT, SYS_INSTANCE, "FBUpload"},
    {STEP_CLAIM_TRIAL, SYS_TASK, "getGuideTaskReward"},
    {STEP_CLAIM_MINE, SYS_TASK, "getGuideTaskReward"},
    {STEP_EQUIP, SYS_ITEMGROUP, "equipe"},
    {STEP_EQUIP_ALL, SYS_ITEMGROUP, "autoEquipe"},
    {STEP_CLAIM_EQUIP, SYS_TASK, "getGuideTaskReward"},
    {STEP_STRENGTHEN, SYS_ITEMGROUP, "lvUp"},
    {STEP_STRENGTHEN_SECOND, SYS_ITEMGROUP, "lvUp"},
    {STEP_STRENGTHEN_THIRD, SYS_ITEMGROUP, "lvUp"},
    {STEP_CLAIM_STRENGTHEN, SYS_TASK, "getGuideTaskReward"},
    {STEP_TOWER_ARMY, SYS_ARMY, "setArmyData"},
    {STEP_TOWER_FIGHT, SYS_BASIC, "towerUpload"},
    {STEP_CLAIM_TOWER, SYS_TASK, "getGuideTaskReward"},
};

bool isClaim(const StepEnd& step) { return step.system == SYS_TASK; }

// A player who has run ahead of the guide would be shown a button that isn't there any more.
bool hasNothingToTeach(const ServerPlayer& player, int64_t step) {
    auto couldBeDeployed = [&](const CardRecord* hero) { return !hero->marches() && canMarch(player, hero->DataID); };
    switch (step) {
        case STEP_THIRD_PLACE:
            return player.basic.read().MaxWorkCard >= 3;
        case STEP_DEPLOY:
            return std::ranges::none_of(heroesOf(player), couldBeDeployed);
        case STEP_GUARD_BOSS:
            return hasBeatenAGuard(player);
        default:
            return false;
    }
}

// Who is behind the guide without having gone through it has no tasks left. The boxes are still his.
void settleSkippedTasks(ServerPlayer& player) {
    const auto& ids = Repository.Guidetask.ids();
    const TaskRecord* last = player.tasks.read(ids.back());
    if (player.basic.read().RookieStep < STEP_GUIDE_OVER || !last || last->Count != 0) return;
    for (int64_t id : ids)
        if (player.tasks.has(id)) player.tasks[id].Have = player.tasks[id].Count = 1;
    player.event(COOL_ROOKIE_REWARD, COOLDOWN_INFI).Flag[GUIDE_TASKS_DONE] = int64_t(ids.size());
}

// The client starts a step when it is told of it. The first harvest has to wait for its cycle.
void tellStep(Request& request) {
    if (request.player.basic.read().RookieStep != STEP_IDLE_HARVEST) return request.player.push(SYS_BASIC, "setRookie");
    request.server.later(request.player, Repository.HangUp[Repository.HangUp.ids().front()]->Time, "firstHarvest");
}

void firstHarvestIsRipe(Server&, ServerPlayer& player, const Value&) {
    if (player.basic.read().RookieStep == STEP_IDLE_HARVEST) player.push(SYS_BASIC, "setRookie");
}
}  // namespace

void beginGuide(ServerPlayer& player) {
    player.basic->RookieStep = stepAfterNaming();
    if (!newPlayersSkipGuide) return;
    player.basic->MaxWorkCard = 3;  // with the place that the guide gives
    settleSkippedTasks(player);
    player.event(COOL_ROOKIE_REWARD, COOLDOWN_INFI).Flag[GUIDE_BOXES_TAKEN] = GuideRewardTab.size();
}

void reachStep(ServerPlayer& player, int64_t reached) {
    while (hasNothingToTeach(player, reached)) ++reached;
    player.basic->RookieStep = reached;
    // Guide task n is done where its claim comes next.
    int task = 0;
    for (const StepEnd& step : STEPS) {
        if (!isClaim(step)) continue;
        if (step.step == reached) player.tasks[GuideTaskID(task)].Have = 1;
        ++task;
    }
}

void guideStep(Request& request) {
    int64_t current = request.player.basic.read().RookieStep;
    if (current < STEP_FIRST_TASK || current > STEP_CLAIM_TOWER) return;
    for (const StepEnd& step : STEPS) {
        if (step.step < current) continue;
        if (step.system == request.system && step.operation == request.operation &&
            (!step.done || step.done(request))) {
            reachStep(request.player, step.step + 1);
            return tellStep(request);
        }
        // An action of a later step ends the earlier ones of its task, but never the claim.
        if (isClaim(step)) return;
    }
}

void loadGuideAnswers() {
    onTime("firstHarvest", firstHarvestIsRipe);
    everyLoad(settleSkippedTasks);
}
