#include "quests/guide/guide_popup.h"

#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "home/main_scene.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_layers.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_scripts.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_tasks.h"
#include "quests/sign_rewards.h"
#include "quests/task_ids.h"
#include "quests/task_mgr.h"
#include "quests/task_rewards.h"
#include "runtime/openers.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

std::vector<NewFunction> functionsOpenedBy(const GuidetaskRow& task) {
    std::vector<NewFunction> functions;
    for (size_t i = 0; i < task.OpenName.size(); ++i)
        if (!task.OpenName[i].empty() && !task.OpenIcon[i].empty())
            functions.push_back({task.OpenName[i], task.OpenIcon[i]});
    return functions;
}

// ---- The reward boxes of the growth road

class GuideBoxesView : public View {
public:
    GuideBoxesView() : View("SMHelp08") {
        blockTouches();
        on("SMHelp08_01", &View::close);
        on("SMHelp09_01", claimNext);
        fill(getGuideRewardBoxCallback,
             [](const Value& answer) { showRewardsAndNewHeroes(field(answer, "rewardTab")); });
        watch(GetCooldownMgr());
        auto list = child<TableView>("boxes");
        list->rowSize = [](int) { return Size{268, 58}; };
        list->row = [](int, const NodePtr& old) -> NodePtr { return old ? old : loadLayout("SMHelp09"); };
    }

    void refresh() override { showRows("boxes", size_t(GuideRewardTab.size()), freshCell_guideReward); }

private:
    static void freshCell_guideReward(Node& row, int number) {
        const RewardTier& box = GuideRewardTab[number];
        const GuideProgress progress = guideProgress();
        const bool reached = progress.tasks >= box.needs(), taken = progress.boxes >= number;
        row.child<Label>("need")->set("完成" + std::to_string(box.needs()) + "个成长之路任务");
        row.child<Label>("progress")->set("(" + goalText(progress.tasks, box.needs()) + ")");
        row.child("claim")->visible = reached && !taken;
        row.child("taken")->visible = reached && taken;
        row.child("notYet")->visible = !reached;
        showRewardCells(row, "reward", box.rewards);
    }

    static void claimNext() {
        const GuideProgress progress = guideProgress();
        if (progress.allBoxesTaken()) return showTip("已领取全部奖励");
        if (!progress.boxIsReady()) return showTip("完成任务数量不足");
        GetBasicInfo().getGuideRewardBox();
    }
};

// ---- The guide tasks

void beginNextTask() {
    const auto task = getCurrentGuideTaskTable();
    if (task && !stageIsCleared(*task)) return pointTo("SMHelp03_01");
    startRookieStep(GetBasicInfo().unit.RookieStep);
}

class GuideTipView : public View {
public:
    GuideTipView() : View("SMHelp03") {
        blockTouches();
        on("SMHelp03_01", &View::close);
        on("SMHelp03_02", &GuideTipView::acceptOrClaim);
        on("SMHelp03_03", [] { openView<GuideBoxesView>(); });
        onRow("SMHelp06_01", [this](int row) { selected = size_t(row - 1), refresh(); });
        watch(GetBasicInfo(), &GuideTipView::refreshGuideTaskDetail);
        watch(GetCooldownMgr(), &GuideTipView::refreshGuideRewardProgress);
        watch(GetTaskMgr());
        list->rowSize = [](int) { return Size{CELL, 66}; };
        list->row = [](int, const NodePtr& old) -> NodePtr { return old ? old : loadLayout("SMHelp06"); };
    }

    // Closing the popup declines the task.
    void close() override {
        stopGuide();
        GuideTipTable->hasReceived = false;
        remove();
    }

    void refresh() override {
        tasks = getGuidetaskTable();
        if (selected >= tasks.size()) return remove();
        showRows("tasks", tasks.size(), &GuideTipView::fillTask);
        refreshGuideTaskDetail();
        refreshGuideRewardProgress();
    }

private:
    static constexpr double CELL = 56;
    static constexpr size_t BEFORE_CURRENT = 3;  // the number of tasks that are shown to the left of the current one

    void opened() override { selectCurrent(); }
    void closed() override { closeView<GuideBoxesView>(); }

    void selectCurrent() {
        tasks = getGuidetaskTable();
        if (tasks.empty()) return;
        selected =
            std::min(size_t(std::ranges::find(tasks, false, &GuideTask::isGet) - tasks.begin()), tasks.size() - 1);
        refresh();
        list->scrollTo({CELL * double(selected - std::min(selected, BEFORE_CURRENT)), 0});
    }

    void fillTask(Node& cell, int row) {
        const GuideTask& task = tasks[size_t(row - 1)];
        auto button = cell.child<Button>("task");
        button->enabled = !task.isLocked;
        button->selected = size_t(row - 1) == selected;
        cell.child("lock")->visible = task.isLocked;
        cell.child("content")->visible = !task.isLocked;
        cell.child<Plate>("icon")->show(task.taskData->Icon);
        cell.child<Label>("describe")->set(task.taskData->Describe);
        cell.child("finished")->visible = task.isFinished;
    }

    void refreshGuideTaskDetail() {
        const GuideTask& task = tasks.at(selected);
        const GuidetaskRow& row = *task.taskData;
        child<Label>("taskName")->set(row.Name);
        child<Label>("note")->set(row.Note);
        const auto rewards = taskRewards(row);
        showRewardCells(*this, "reward", rewards);
        for (size_t n = 1; n <= rewards.size(); ++n)
            child("reward" + std::to_string(n))
                ->child<Plate>("plate")
                ->setCount("X" + shortCount(rewards[n - 1].count));

        const auto functions = functionsOpenedBy(row);
        child("functions")->visible = !functions.empty();
        // If the task opens no new features, its rewards are centred.
        const Vec2 first = child("reward1")->position, step = child("reward2")->position - first;
        const double middle = first.x + step.x * (double(rewards.size()) - 1) / 2;
        child("rewards")->position.x = functions.empty() ? child("body")->size.w / 2 - middle : 0;
        for (size_t n = 1; auto cell = find("function" + std::to_string(n)); ++n) {
            cell->visible = n <= functions.size();
            if (!cell->visible) continue;
            cell->child<Plate>("icon")->show(functions[n - 1].icon);
            cell->child<Label>("name")->set(functions[n - 1].name);
        }

        auto button = child<Button>("go");
        button->enabled = !task.isGet && stageIsCleared(task);
        button->style = task.isFinished ? "button.jade" : "button.blue";
        button->setText(task.isGet ? "已领取" : task.isFinished ? "领取" : "前往");
        child<Label>("waits")->set(stageIsCleared(task) ? "" : "通关第" + std::to_string(row.LastID) + "关后开启");
    }

    void refreshGuideRewardProgress() {
        const GuideProgress progress = guideProgress();
        const RewardTier& next = GuideRewardTab[std::min(progress.boxes + 1, GuideRewardTab.size())];
        child<Label>("boxProgress")->set("(" + goalText(progress.tasks, next.needs()) + ")");
        child("boxPoint")->visible = progress.boxIsReady();
        if (const std::string timeline = progress.boxIsReady() ? "Timeline2" : "Timeline1"; playing() != timeline)
            play(timeline);
    }

    void acceptOrClaim() {
        const GuideTask& task = tasks.at(selected);
        if (task.isFinished && !task.isGet) {
            fill(getGuideTaskRewardCallback,
                 [this, row = task.taskData](const Value& answer) { claimed(*row, answer); });
            return GetTaskMgr().getGuideTaskReward(task.taskBase.TaskID);
        }
        if (GuideTipTable->hasReceived && GetBasicInfo().unit.RookieStep == STEP_FIRST_STAGES)
            showTip("您已接取本任务，通关第5关即可");
        acceptGuideTask();
    }

    void claimed(const GuidetaskRow& task, const Value& answer) {
        GuideTipTable->hasReceived = false;
        selectCurrent();
        showBattleRewardLayerHorizon({}, {}, field(answer, "rewardTab"), [functions = functionsOpenedBy(task)] {
            if (functions.empty()) beginNextTask();
            else showNewFuncOpen(functions, beginNextTask);
        });
    }

    const std::shared_ptr<TableView> list = child<TableView>("tasks");
    std::vector<GuideTask> tasks;
    size_t selected = 0;
};

}  // namespace

void showGuideTip() {
    if (!getCurrentGuideTaskTable()) return;
    openView<GuideTipView>();
    refreshMainSceneFunc();
}

bool guideTipIsOpen() { return bool(findView<GuideTipView>()); }

void acceptGuideTask() {
    closeFingerLayer();
    GuideTipTable->hasReceived = true;
    refreshMainSceneFunc();
    if (auto popup = findView<GuideTipView>()) popup->remove();
}

void loadGuidePopup() {
    bindOpener("showGuideTip", [](const Words&) { showGuideTip(); });
    bindOpener("SMHelp03_03", [](const Words&) { openView<GuideBoxesView>(); });
    bindOpener("showNewFuncOpen", [](const Words& values) {
        if (auto task = Repository.Guidetask[wordNumber(values, 1, GuideTaskID(8))])
            showNewFuncOpen(functionsOpenedBy(*task), {});
    });
}
