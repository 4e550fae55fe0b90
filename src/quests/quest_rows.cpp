#include "quests/quest_rows.h"

#include "dialogs/reward_cells.h"
#include "engine/label.h"
#include "quests/task_ids.h"
#include "quests/task_mgr.h"
#include "quests/task_rewards.h"
#include "ui/display.h"

std::vector<QuestRow> rowsOf(const DailyTasks& daily) {
    std::vector<QuestRow> rows;
    for (const DailyTask& task : daily.tasks) {
        auto row = Repository.Task[task.TaskID];
        rows.push_back({task.TaskID, row->picture, row->Name, row->Rule,
                        std::pair(std::min(task.Have, task.Need), task.Need), task.isCanGetReward(),
                        taskRewards(*row)});
    }
    return rows;
}

std::vector<QuestRow> rowsOf(const Achievements& achievements) {
    std::vector<QuestRow> rows;
    for (const Achievement& step : achievements.chains) {
        auto row = Repository.Achieve[step.rewardTaskID];
        rows.push_back({step.TaskID, row->Icon, step.strName, step.strContent,
                        step.isShowPer() ? std::optional(std::pair(step.per1, step.per2)) : std::nullopt,
                        step.isFinished(), taskRewards(*row)});
    }
    return rows;
}

std::string pictureOfChest(size_t index, bool open) {
    constexpr std::array METALS{"bronze", "silver", "gold", "red"};
    return std::string("chest.") + METALS.at(index) + (open ? ".open" : "");
}

void fillQuest(Node& node, const QuestRow& quest, const Way& way) {
    node.child<Panel>("ground")->style = quest.finished ? "row.selected" : "row";
    node.child<Plate>("icon")->show(quest.icon.empty() ? "Goal_101.png" : quest.icon);
    node.child<Label>("words")->set(quest.name);
    node.child<Label>("rule")->set(quest.rule);
    node.child("progress")->visible = node.child("share")->visible = quest.progress.has_value();
    if (quest.progress) {
        const auto [have, need] = *quest.progress;
        node.child<Label>("progress")->set("(" + goalText(have, need) + ")");
        node.child<Progress>("share")->part = quest.finished ? 1 : double(have) / double(need);
    }
    showRewardCells(node, "reward", quest.rewards);
    node.child("go")->tag = node.child("claim")->tag = int(quest.id);
    node.child("claim")->visible = quest.finished;
    node.child("go")->visible = !quest.finished && way.go && way.whyShut.empty();
    // The words ，主公加油 are cut off because the button has no room for them.
    const std::string reason = way.whyShut.substr(0, way.whyShut.find("，主公加油"));
    node.child<Label>("shut")->set(quest.finished ? "" : reason);
}

void claimTask(int id) {
    if (kindOfTask(id) == TASK_DAILY) GetTaskMgr().getTaskReward(id);
    else GetTaskMgr().getOneAchieveReward(id);
}
