// The screen with the tasks of the country war. Each task has several stages with rewards.
#include "dialogs/reward.h"
#include "guild/war/country_war_requests.h"
#include "guild/war/war_news.h"
#include "guild/war/war_windows.h"
#include "modes/challenges/list_parts.h"
#include "ui/display.h"

namespace {

// Returns the goal of a task's next stage; nothing after the last stage.
std::optional<int64_t> warTaskTarget(size_t task) {
    const int64_t claimed = warNews->tasks[task].claimed;
    if (claimed >= WAR_TASK_STAGES) return {};
    return WAR_TASKS[task].targets[size_t(claimed)];
}

bool isWarTaskDone(size_t task) { return warNews->tasks[task].reached >= warTaskTarget(task).value_or(INT64_MAX); }

class WarTasks : public WarWindow {
public:
    WarTasks() : WarWindow("SMGui51.03") {
        on("SMGui5103_01", &View::close);
        onRow("SMGui5104_01", [this](int row) { getCountryWarTaskReward(int(shown[size_t(row - 1)]) + 1); });
        fill(getCountryWarTaskRewardCallback, &WarTasks::claimed);
    }

    void refresh() override {
        shown.clear();
        for (size_t task = 0; task < WAR_TASKS.size(); ++task)
            if (warTaskTarget(task)) shown.push_back(task);
        showRows("tasks", shown.size(), &WarTasks::fillTask);
        child("empty")->visible = shown.empty();
    }

private:
    void fillTask(Node& node, int row) {
        const size_t task = shown[size_t(row - 1)];
        const auto [reached, stages] = warNews->tasks[task];
        const int64_t target = warTaskTarget(task).value_or(1);
        node.child<Label>("goal")->set(WAR_TASKS[task].content1 + std::to_string(target) + WAR_TASKS[task].content2);
        node.child<Label>("count")->set("(" + goalText(reached, target) + ")");
        node.child<Progress>("bar")->part = std::min(double(reached) / double(target), 1.);
        fillPrizes(node, {{MONEY, warTaskMoney(stages + 1)}});
        node.child("claim")->visible = isWarTaskDone(task);
        node.child("locked")->visible = !isWarTaskDone(task);
    }

    void claimed(const Value& extra) {
        warNews->take(extra);
        refresh();
        ShowRewardTip(field(extra, "rewardTab"));
    }

    std::vector<size_t> shown;
};

}  // namespace

bool anyWarTaskDone() {
    for (size_t task = 0; task < WAR_TASKS.size(); ++task)
        if (isWarTaskDone(task)) return true;
    return false;
}

void CountryWarTaskLayer_init(Node& parent) { parent.add(make<WarTasks>()); }
