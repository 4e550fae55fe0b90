#include "quests/task_lists.h"

#include "heroes/card_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "quests/achievement_steps.h"
#include "quests/task_mgr.h"
#include "runtime/game_clock.h"

// ---- Daily tasks

bool DailyTasks::anyReward() const {
    return std::ranges::any_of(tasks, &DailyTask::isCanGetReward) ||
           std::ranges::any_of(chests, &DailyChest::isCanGetReward);
}

DailyTasks getTaskTable() {
    auto isOfToday = [today = gameDayOf(gameTime())](const TaskRecord& task) { return gameDayOf(task.Time) >= today; };
    DailyTasks list;
    for (auto& [id, task] : GetTaskMgr().units) {
        auto row = Repository.Task[id];
        if (kindOfTask(id) != TASK_DAILY || isDailyChest(id) || !row || GetBasicInfo().unit.RoleLV < row->Level)
            continue;
        if (!isOfToday(task)) list.tasks.push_back({id, 0, row->Count});
        else if (task.Count < 1) list.tasks.push_back({id, task.Have, row->Count});
        else list.points += row->Point;
    }
    // The month cards are sorted behind the other finished tasks.
    std::ranges::sort(list.tasks, {}, [](const DailyTask& task) {
        return std::pair(!task.isCanGetReward() ? 2 : task.TaskID <= TaskID(2) ? 1 : 0, task.TaskID);
    });

    for (size_t n = 0; n < DAILY_CHESTS.size(); ++n) {
        const TaskRecord* record = GetTaskMgr().getUnit(DAILY_CHESTS[n]);
        DailyChest& chest = list.chests[n];
        chest = {DAILY_CHESTS[n], Repository.Task[DAILY_CHESTS[n]]->Point, record && isOfToday(*record)};
        chest.isCanGetReward = record && !chest.taken && chest.Need > 0 && list.points >= chest.Need;
    }
    return list;
}

// ---- Achievements

namespace {

// The words before and after the number in an achievement's goal. They are used for goals without a text in the table:
// those of counters, and those of steps that repeat the last row.
// clang-format off
const std::map<int64_t, std::pair<const char*, const char*>> GROWING_TARGETS{
    {AchieveChestTaskID, {"成就达到", "点"}},
    {AchieveID(0),  {"回城", "次"}},           {AchieveID(3),  {"获得", "个武将"}},
    {AchieveID(4),  {"挑战", "次竞技场"}},     {AchieveID(6),  {"挑战塔通关", "关"}},
    {AchieveID(7),  {"参加", "次每日排名赛"}}, {AchieveID(8),  {"获得", "枚勋章"}},
    {AchieveID(9),  {"武将进阶", "次"}},       {AchieveID(10), {"完成", "次每日任务"}},
    {AchieveID(11), {"累计获得", "钻"}},       {AchieveID(12), {"使用", "次加速"}},
    {AchieveID(17), {"装备洗练", "次"}},
};
// clang-format on

// Turns the key of a stage, such as 100050, into its number for the achievements about stages. Leaves other values
// alone.
int64_t withoutStageKey(int64_t chain, int64_t value) {
    return chain == AchieveID(15) && value > 100000 ? value - 100000 : value;
}

int64_t reachedIn(const TaskRecord& chain) {
    switch (chain.TaskID) {
        case AchieveID(0):
            return GetBasicInfo().unit.ReviveCount;
        case AchieveID(2):
            if (auto* mine = GetCooldownMgr().GetCoolDownInfoByID(COOL_MINE_GET)) return mine->Flag[MINE_LEVEL];
            break;
        case AchieveID(3):
            return std::max(chain.Have, GetAllCardCount());  // `Have` also counts heroes who are gone
        case AchieveID(8):
            return GetBasicInfo().unit.TotalCup;
        case AchieveID(13):
            if (const int64_t level = GetEnsignLevel()) return level;
    }
    return withoutStageKey(chain.TaskID, chain.Have);
}

// Returns the next step of an achievement chain; nothing if the chain is complete.
std::optional<Achievement> nextStepOf(const TaskRecord& chain) {
    const AchieveStep step = achieveStep(chain.TaskID, chain.Count);
    if (step.row == 0) return {};
    auto first = Repository.Achieve[chain.TaskID];
    const int64_t target = withoutStageKey(chain.TaskID, step.target);
    std::string words = step.repeats > 0 ? first->Note : Repository.Achieve[step.row]->Note;
    const auto growing = GROWING_TARGETS.find(chain.TaskID);
    if (growing != GROWING_TARGETS.end() && (first->LastID == 0 || step.repeats > 0))
        words = growing->second.first + std::to_string(target) + growing->second.second;
    return Achievement{chain.TaskID, reachedIn(chain), target, first->Name, words, step.row, step.repeats};
}

}  // namespace

bool Achievements::anyReward() const {
    return chest.isFinished() || std::ranges::any_of(chains, &Achievement::isFinished);
}

Achievements getAchieveTable() {
    enum { ALWAYS, ONCE_BEGUN };
    Achievements list;
    list.chest = {.TaskID = AchieveChestTaskID,
                  .per2 = std::max<int64_t>(achieveStep(AchieveChestTaskID, 0).target, 1)};
    for (auto& [id, chain] : GetTaskMgr().units) {
        const auto step = kindOfTask(id) == TASK_ACHIEVEMENT ? nextStepOf(chain) : std::nullopt;
        if (!step) continue;
        const int listed = Repository.Achieve[id]->Condition;
        if (id == AchieveChestTaskID) list.chest = *step;
        else if (listed == ALWAYS || (listed == ONCE_BEGUN && (step->isFinished() || chain.Count >= 1)))
            list.chains.push_back(*step);
    }
    std::ranges::sort(list.chains, {},
                      [](const Achievement& step) { return std::pair(!step.isFinished(), step.TaskID); });
    return list;
}

// ---- The growth road

std::vector<GuideTask> getGuidetaskTable() {
    std::vector<GuideTask> list;
    for (int64_t id = GuideTaskID(0); id <= GuideTaskID(15); ++id) {
        const TaskRecord* task = GetTaskMgr().getUnit(id);
        if (!task) continue;
        auto row = Repository.Guidetask[id];
        const TaskRecord* before = GetTaskMgr().getUnit(row->Condition);
        const bool finished = task->Have >= task->Need;
        const bool open = row->Condition == 0 || (before && before->Have >= before->Need && before->Count == 1);
        list.push_back({*task, row, finished, finished && task->Count != 0, !open});
    }
    return list;
}
