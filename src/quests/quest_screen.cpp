#include "quests/quest_screen.h"

#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "engine/action.h"
#include "profile/basic_info.h"
#include "quests/day_window.h"
#include "quests/quest_rows.h"
#include "quests/task_ids.h"
#include "quests/task_lists.h"
#include "quests/task_mgr.h"
#include "quests/task_rewards.h"
#include "quests/task_ways.h"
#include "shop/vip_screen.h"
#include "ui/display.h"

namespace {

// A chest that players open with points from daily tasks or achievements.
struct PointChest {
    int64_t id, points;
    bool claimable, taken;
};

std::vector<PointChest> pointChests() {
    std::vector<PointChest> chests;
    for (auto& chest : getTaskTable().chests)
        chests.push_back({chest.TaskID, chest.Need, chest.isCanGetReward, chest.taken});
    const Achievement chest = getAchieveTable().chest;
    chests.push_back({AchieveChestTaskID, chest.per2, chest.isFinished(), false});
    return chests;
}

class PointChestView : public View {
public:
    explicit PointChestView(size_t index) : View("SMGui12.02", "SMGui12.02"), index(index) {
        const PointChest chest = pointChests().at(index);
        on("SMGui1202_01", &View::close);
        on("SMGui1202_02", [id = int(chest.id)] { claimTask(id); });
        watch(GetTaskMgr());

        const bool daily = isDailyChest(chest.id);
        auto task = Repository.Task[chest.id];
        auto achievement = Repository.Achieve[AchieveChestTaskID];
        const auto rewards = daily ? taskRewards(*task) : taskRewards(*achievement);
        child<Label>("title")->set(daily ? task->Name : achievement->Name);
        child<Label>("rule")->set(daily ? task->Rule : getAchieveTable().chest.strContent);
        showRewardCells(*this, "reward", rewards);
        child("rewards")->position.x += double(4 - int(rewards.size())) * 27;  // fewer than four rewards are centred
    }

    void refresh() override {
        const PointChest chest = pointChests().at(index);
        child<Sprite>("chest")->show(pictureOfChest(index, chest.taken));
        child<Button>("claim")->enabled = chest.claimable;
        child<Button>("claim")->setText(chest.taken ? "已领取" : "领取");
    }

private:
    const size_t index;
};

class QuestView : public DayWindow {
public:
    QuestView() : DayWindow("SMGui12") {
        on("SMGui12_01", &View::close);
        on("SMGui12_02", [this] { showTab(DAILY); });
        on("SMGui12_03", [this] { showTab(ACHIEVEMENTS); });
        for (const char* chest : {"SMGui12_04", "SMGui12_05", "SMGui12_06", "SMGui12_07"})
            on(chest, [](int number) { openView<PointChestView>(size_t(number - 1)); });
        on("SMGui1201_01", [this](int task) {
            if (const Way way = wayTo(task); !refused(way.whyShut)) way.go();
        });
        on("SMGui1201_02", claimTask);
        fill(handleGetTaskReward, &QuestView::claimed);
        watch(GetTaskMgr());
        watch(GetBasicInfo());  // the player's record decides which tasks' screens are locked
    }

    void refresh() override {
        const DailyTasks daily = getTaskTable();
        const Achievements achievements = getAchieveTable();
        selectTab("tab", tab);
        child("dailyPoint")->visible = daily.anyReward();
        child("achievePoint")->visible = achievements.anyReward();

        if (tab == DAILY) showPoints("活跃度", daily.points, daily.chests.back().Need);
        else showPoints("成就点", achievements.chest.per1, achievements.chest.per2);
        const std::vector<QuestRow> rows = tab == DAILY ? rowsOf(daily) : rowsOf(achievements);
        child("none")->visible = rows.empty();
        showRows("quests", rows.size(), [this, rows](Node& node, int row) {
            const QuestRow& quest = rows[size_t(row - 1)];
            fillQuest(node, quest, wayTo(quest.id));
        });
    }

private:
    enum Tab { DAILY = 1, ACHIEVEMENTS };

    void closed() override {
        DayWindow::closed();
        closeView<PointChestView>();
    }

    void showTab(Tab chosen) {
        tab = chosen;
        clearRows("quests");
        refresh();
    }

    // Shows the bar of points, with each chest above the points that it needs.
    void showPoints(const std::string& name, int64_t points, int64_t most) {
        auto shareOf = [most](int64_t part) { return std::min(double(part) / double(std::max<int64_t>(most, 1)), 1.); };
        child<Label>("pointsName")->set(name);
        child<Label>("points")->set(goalText(points, most));
        auto bar = child<Progress>("bar");
        bar->stopActions();
        bar->run(during(.4, [from = bar->part, to = shareOf(points)](Node& node, double part) {
            static_cast<Progress&>(node).part = std::lerp(from, to, part);
        }));

        const std::vector<PointChest> chests = pointChests();
        for (size_t n = 0; n < chests.size(); ++n) {
            const PointChest& chest = chests[n];
            auto button = child("chest" + std::to_string(n + 1));
            button->visible = isDailyChest(chest.id) == (tab == DAILY);
            button->position.x = bar->position.x + bar->size.w * (shareOf(chest.points) - .5);
            button->child<Label>("need")->set(chest.points);
            button->child("ready")->visible = chest.claimable;
            button->child("picture")->visible = !chest.claimable;
            button->child<Sprite>("picture")->show(pictureOfChest(n, chest.taken));
        }
    }

    // Returns the way to a task. Two kinds of tasks lead to other parts of this window.
    Way wayTo(int64_t task) {
        if (task == AchieveID(10)) return {[this] { showTab(DAILY); }};
        if (isMonthCard(task)) return {[] { gui51Init(); }};
        Way way = wayToTask(task);
        if (way.go) way.go = [this, leave = way.go] { close(), leave(); };
        return way;
    }

    // Shows the reward. After a task was claimed, the list scrolls to its top, where the next finished task is.
    void claimed(const Value& answer) {
        if (findView<PointChestView>()) closeView<PointChestView>();
        else clearRows("quests");
        refresh();
        showBattleRewardLayerHorizon({}, {}, field(answer, "rewardTab"));
    }

    Tab tab = DAILY;
};

}  // namespace

void QuestLayer_init() { openView<QuestView>(); }
void closeQuestLayer() { closeView<QuestView>(); }
