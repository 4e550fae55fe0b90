#include "server/answers/welfare.h"

#include "profile/feature_gates.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "server/answers.h"
#include "shop/activities/activity_calendar.h"
#include "shop/activities/activity_rewards.h"

namespace {

// Returns the number of the current week in the weekly welfare. Each player's weeks are counted from their first Monday
// in the game. Returns 0 before that Monday and on days without the welfare.
int64_t ownWelfareWeek(const ServerPlayer& player) {
    const int64_t now = serverNow();
    const CooldownRecord* start = player.events.read(COOL_WELFARE_SELF_TIME);
    if (!start || now < start->value() || !welfareDays(now).runs(now)) return 0;
    return activityWeekOf(now) - activityWeekOf(start->value()) + 1;
}

// Prepares the weekly welfare's tasks each morning. On Tuesday, what was counted on Monday gets Tuesday's date, because
// the client ignores counts of another day.
void beginWelfareDay(Server&, ServerPlayer& player) {
    if (!ownWelfareWeek(player)) return;
    for (int deed = WELFARE_LOGIN; deed <= WELFARE_RECHARGED; ++deed) {
        TaskRecord* task = player.tasks.find(WelfareID(deed));
        if (!task || deed == WELFARE_LEVEL) continue;
        if (task->Time < welfareDays(serverNow()).begins) task->Have = task->Count = 0;
        if (deed == WELFARE_LOGIN) task->Have = 1;
        task->Time = serverNow();
    }
}

void getWelfareReward(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t id = request.integer(1), week = ownWelfareWeek(player), level = player.basic.read().RoleLV;
    request.need(id >= WelfareID(WELFARE_LOGIN) && id <= WelfareID(WELFARE_RECHARGED), ERROR_INDEX);
    request.need(week > 0 && level >= OpenLv_Welfare);
    const int64_t deed = id - WelfareID(0);
    const std::vector<int64_t>& need = Welfare_Activity_Data[deed].need;
    TaskRecord& task = player.tasks[id];
    if (deed == WELFARE_LEVEL) {
        request.need(task.Count < week && week <= int64_t(need.size()) && level >= need[size_t(week - 1)]);
        task.Count = week;
    } else {
        request.need(task.Count == 0 && task.Have >= need.at(0));
        task.Count = 1;
    }
    request.reward(welfareRewards(deed, activityWeekOf(request.now)));
}

}  // namespace

void countWelfare(ServerPlayer& player, WelfareDeed deed, int64_t amount) {
    if (!ownWelfareWeek(player)) return;
    if (TaskRecord* task = player.tasks.find(WelfareID(deed))) task->Have += amount;
}

void countWelfare(const Request& request) {
    auto is = [&](SystemId system, const char* name) { return request.system == system && request.operation == name; };
    ServerPlayer& player = request.player;
    if (is(SYS_BASIC, "arenaUpload") || is(SYS_BASIC, "PVPUpload")) countWelfare(player, WELFARE_ARENA);
    if (is(SYS_BASIC, "towerUpload")) countWelfare(player, WELFARE_TOWER);
    if (is(SYS_INSTANCE, "FBUpload")) countWelfare(player, WELFARE_TRIALS);
    if (is(SYS_PACKAGE, "lucky")) countWelfare(player, WELFARE_DRAWS, request.integer(2));
    if (is(SYS_MARCH, "upload") && flag(field(request.extra, "finished"))) countWelfare(player, WELFARE_EXPEDITION);
    if (is(SYS_MARCH, "jump")) countWelfare(player, WELFARE_EXPEDITION);
    if (is(SYS_MARCH, "clean"))
        countWelfare(player, WELFARE_EXPEDITION, int64_t(field(request.extra, "rewardTab").size()));
}

void loadWelfareAnswers() {
    everyDay(beginWelfareDay);
    answer(SYS_TASK, "getWelfareReward", getWelfareReward);
}
