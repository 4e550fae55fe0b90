#include "quests/welfare.h"

#include "login/server_values.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "quests/task_ids.h"
#include "quests/task_mgr.h"
#include "runtime/game_clock.h"
#include "runtime/server_dates.h"
#include "shop/activities/activity_rewards.h"

namespace {
constexpr int MONDAY = 1, TUESDAY = 2;

const CooldownRecord* ownWelfareStart() { return GetCooldownMgr().GetCoolDownInfoByID(COOL_WELFARE_SELF_TIME); }

int64_t firstWelfareWeek() {
    const Value& date = field(serverValues.G_ExtData, "Welfare_Activity_Time");
    return timeOfDate(date).value_or(timeOf({2016, 10, 17, 5}));
}

// Returns the goal of a welfare task as text, with its number highlighted. `tier` is the task's row in the reward
// table. Its text consists of a name, a comma and the goal.
std::vector<TextSegment> welfareWords(const RewardTier& tier, int64_t target) {
    const std::string asked = Split(tier.text, "，").back(), number = std::to_string(target);
    const size_t at = std::min(asked.find(number), asked.size());
    const Colour plain{255, 219, 149};
    return {{asked.substr(0, at), plain},
            {number, WHITE},
            {asked.substr(std::min(at + number.size(), asked.size())), plain}};
}

// Returns a welfare task's record with today's progress. `Need` is 0 if the task has no goal today.
TaskRecord asOfToday(TaskRecord task, const RewardTier& tier) {
    if (task.TaskID == WelfareID(2)) {  // the task for the role level; `Count` is the week of the last claim
        const int64_t week = GetSelfWelfareCount();
        const bool asked = week >= std::max<int64_t>(task.Count, 1) && week <= int64_t(tier.need.size());
        return {task.TaskID, GetBasicInfo().unit.RoleLV, asked ? tier.need[size_t(week - 1)] : 0, task.Count == week};
    }
    const int64_t age = gameDayOf(gameTime()) - gameDayOf(task.Time);
    const bool fromMonday = age == 1 && GetTodayIsOpen({TUESDAY}) && task.Count == 0;
    return age <= 0 || fromMonday ? task : TaskRecord{task.TaskID, 0, tier.needs()};
}
}  // namespace

bool GetTodayIsOpen(const std::vector<int>& weekdays) {
    const int weekday = weekdayOf(GetTimeTran(1, gameTime()));
    return std::ranges::count(weekdays, weekday == 0 ? 7 : weekday) > 0;
}

bool GetGui71IsShow_Welfare() {
    const CooldownRecord* start = ownWelfareStart();
    return GetBasicInfo().unit.RoleLV >= OpenLv_Welfare && start && gameTime() >= start->value() &&
           GetTodayIsOpen({MONDAY, TUESDAY});
}

int64_t GetWelfareActivityCount(int64_t from) {
    const int64_t first = firstWelfareWeek(), time = std::max(from, first);
    const int64_t days = gameDayOf(gameTime()) - gameDayOf(time - (time - first) % (7 * ONE_DAY_SEC));
    return int64_t(std::floor(double(days) / 7)) + 1;
}

int64_t GetSelfWelfareCount() { return ownWelfareStart() ? GetWelfareActivityCount(ownWelfareStart()->value()) : 0; }

std::vector<WelfareTask> getWelfareTable() {
    std::vector<WelfareTask> list;
    if (!GetGui71IsShow_Welfare()) return list;
    for (int n = 1; n <= Welfare_Activity_Data.size(); ++n) {
        const TaskRecord* record = GetTaskMgr().getUnit(WelfareID(n));
        if (!record) continue;
        const RewardTier& tier = Welfare_Activity_Data[n];
        if (const TaskRecord task = asOfToday(*record, tier); task.Need != 0)
            list.push_back({task.TaskID, task.Have, task.Need, welfareWords(tier, task.Need), task.Count >= 1});
    }
    std::ranges::stable_sort(list, {},
                             [](const WelfareTask& task) { return std::pair(task.isHaveGet, !task.isClaimable()); });
    return list;
}
