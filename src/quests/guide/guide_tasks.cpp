/*
 * Answers questions about guide tasks and boxes from the player's records and keeps no state
 * itself. A task's stage is checked against `HistoryMaxMap`, a retreat against `MaxMap`.
 */
#include "quests/guide/guide_tasks.h"

#include "modes/campaign/conquest_rules.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "quests/guide/guide_steps.h"
#include "quests/sign_rewards.h"

// Reaching the stage isn't enough: a LastID of 5 needs at least STAGE_KEY + 6.
bool stageIsCleared(const GuideTask& task) {
    // The first task needs no stage, because everybody has reached stage 1.
    return GetBasicInfo().unit.HistoryMaxMap > STAGE_KEY + task.taskData->LastID;
}

bool runHasFallenBack() {
    const BasicRecord& player = GetBasicInfo().unit;
    if (player.RookieStep == STEP_GUARD_BOSS) return player.MaxMap < STAGE_KEY + guardBoss(1)->Mission;
    // Unlike the boss's stage above, RETURN_AFTER itself still counts as fallen back.
    return player.RookieStep == STEP_CITY_RETURN && player.MaxMap <= RETURN_AFTER;
}

std::optional<GuideTask> getCurrentGuideTaskTable() {
    const auto tasks = getGuidetaskTable();
    if (tasks.empty()) return {};
    auto open = std::ranges::find(tasks, false, &GuideTask::isGet);
    return open == tasks.end() ? tasks.back() : *open;
}

bool GuideProgress::allBoxesTaken() const { return boxes >= GuideRewardTab.size(); }
// Rows count from 1: after 2 boxes, row 3 is next. Testing `allBoxesTaken` first keeps the index
// within the table.
bool GuideProgress::boxIsReady() const { return !allBoxesTaken() && tasks >= GuideRewardTab[boxes + 1].needs(); }

GuideProgress guideProgress() {
    const CooldownRecord* record = GetCooldownMgr().GetCoolDownInfoByID(COOL_ROOKIE_REWARD);
    // Without a record, both counts are 0.
    return record ? GuideProgress{record->Flag[GUIDE_TASKS_DONE], record->Flag[GUIDE_BOXES_TAKEN]} : GuideProgress();
}
