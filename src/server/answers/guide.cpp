// The guide's steps on the server: an operation that a step waits for raises `RookieStep`.
#include "quests/guide/guide_steps.h"
#include "quests/task_ids.h"
#include "runtime/repository.h"
#include "server/answers.h"

namespace {
struct StepEnd {
    GuideStep step;
    SystemId system;
    const char* operation;
    bool (*done)(const Request&) = nullptr;  // whether this success is the one that counts
};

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
    {STEP_RECRUIT, SYS_PACKAGE, "buyItemInShop"},
    {STEP_RECRUIT_SECOND, SYS_PACKAGE, "buyItemInShop"},
    {STEP_THIRD_PLACE, SYS_BASIC, "AddWorkCardCount"},
    {STEP_DEPLOY, SYS_CARD, "setisWork", [](const Request& r) { return r.integer(2, 1) == 0; }},
    {STEP_CLAIM_RECRUIT, SYS_TASK, "getGuideTaskReward"},
    {STEP_STAR_UP, SYS_CARD, "StarUp"},
    {STEP_CLAIM_STAR_UP, SYS_TASK, "getGuideTaskReward"},
    {STEP_GUARD_BOSS, SYS_CITYMAP, "upload", [](const Request& r) { return r.player.basic.read().MaxMap2 > 1001; }},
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
}  // namespace

static bool isClaim(const StepEnd& step) { return step.system == SYS_TASK; }

void reachStep(ServerPlayer& player, int64_t reached) {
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
            return request.player.push(SYS_BASIC, "setRookie");
        }
        // An action of a later step ends the earlier ones of its task, but never the claim.
        if (isClaim(step)) return;
    }
}
