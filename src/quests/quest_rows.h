// Fills the rows of daily tasks and achievements, for the task screens of the main screen and of the town.
#pragma once

#include "engine/node.h"
#include "quests/guide/gates.h"
#include "quests/task_ids.h"
#include "quests/task_lists.h"
#include "runtime/reward_table.h"

struct QuestRow {
    int64_t id;
    std::string icon, name, rule;
    std::optional<std::pair<int64_t, int64_t>> progress;
    bool finished;
    std::vector<Reward> rewards;
};

std::vector<QuestRow> rowsOf(const DailyTasks& daily);
std::vector<QuestRow> rowsOf(const Achievements& achievements);

constexpr bool isMonthCard(int64_t task) { return task == TaskID(1) || task == TaskID(2); }

// Returns the picture of a chest that points fill: 0 to 2 for those of a day, 3 for the one of the achievements.
std::string pictureOfChest(size_t index, bool open = false);

// Fills a row. Its buttons `claim` and `go` get the task's id as their tag. If the way to the task is locked, the
// reason is shown in place of `go`.
void fillQuest(Node& node, const QuestRow& quest, const Way& way);
void claimTask(int id);  // claims the reward of a task, an achievement's step or a chest
