#include "quests/older/older_tasks.h"

#include "dialogs/chest_tip.h"
#include "dialogs/reward.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "quests/older/lesson_marks.h"
#include "quests/older/lessons.h"
#include "quests/older/local_progress.h"
#include "quests/older/older_task_ways.h"
#include "quests/quest_rows.h"
#include "quests/task_mgr.h"
#include "quests/task_rewards.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr int SPENDING_TASK = TaskID(15);

bool GetIsOpen_Task1() { return normalFrontier() > OpenMap_Task1; }
bool GetIsOpen_Task2() { return normalFrontier() > OpenMap_Task2; }

// Returns the daily tasks as the town's screen shows them. Month cards are never marked as finished, because they are
// claimed in the shop. The task about spending shows all diamonds that were spent today, even beyond its goal.
std::vector<QuestRow> olderRowsOf(const DailyTasks& daily) {
    const CooldownRecord* spent = GetCooldownMgr().GetCoolDownInfoByID(COOL_TODAY_COST_GOLD);
    std::vector<QuestRow> rows = rowsOf(daily);
    for (QuestRow& row : rows) {
        if (isMonthCard(row.id)) row.finished = false;
        if (row.id == SPENDING_TASK) row.progress->first = spent ? spent->value() : 0;
    }
    return rows;
}

// True if a daily task or a chest can be claimed. Month cards don't count, because they have a page of their own here.
bool anyDailyReward(const DailyTasks& daily) {
    const auto isDue = [](const DailyTask& task) { return !isMonthCard(task.TaskID) && task.isCanGetReward(); };
    return std::ranges::any_of(daily.tasks, isDue) || std::ranges::any_of(daily.chests, &DailyChest::isCanGetReward);
}

class OlderTaskView : public View {
public:
    explicit OlderTaskView(int wanted)
        : View("QVGui15", "gui15Table.gamelayer"), tab(wanted == DAILY && GetIsOpen_Task1() ? DAILY : ACHIEVEMENTS) {
        on("QVMenu15_01", &View::close);
        on("QVMenu15_02", [this] { showTab(DAILY); });
        on("QVMenu15_03", [this] { showTab(ACHIEVEMENTS); });
        on("QVMenu15_04", &OlderTaskView::openChest);
        on("QVMenu15_10", [] { GetTaskMgr().getAllAchieveReward(); });
        on("QVMenu15_Click_menu1", [](int id) { RunRookieAtferMn(), claimTask(id); });
        on("QVMenu15_Click_menu2", &OlderTaskView::goTo);
        fill(handleGetTaskReward, &OlderTaskView::claimed);
        watch(GetTaskMgr());
        if (!GetIsOpen_Task1()) {
            child("tab1")->visible = false;
            child("tab2")->position = child("tab1")->position;
        }
    }

    void refresh() override {
        const DailyTasks daily = GetIsOpen_Task1() ? getTaskTable() : DailyTasks();
        const Achievements achievements = GetIsOpen_Task2() ? getAchieveTable() : Achievements();
        const bool achieved = GetIsOpen_Task2() && achievements.anyReward();
        selectTab("tab", tab);
        child("dailyPoint")->visible = anyDailyReward(daily);
        child("achievePoint")->visible = achieved;
        child("claimAll")->visible = tab == ACHIEVEMENTS && achieved;

        const DailyChest& chest = daily.chests[shownChest(daily)];
        if (tab == DAILY) showChest("活跃度", daily.points, chest.Need, chest.taken);
        else showChest("成就点", achievements.chest.per1, achievements.chest.per2, false);

        std::vector<QuestRow> rows = tab == DAILY ? olderRowsOf(daily) : rowsOf(achievements);
        if (CheckIsNewRookie())
            std::erase_if(rows, [](const QuestRow& quest) { return !quest.finished && !countsInTown(quest.id); });
        child("none")->visible = rows.empty();
        child<Label>("none")->set(tab == DAILY ? "今日的任务都已完成，明日五点再来吧" : "通关征战2-1开启");
        showRows("quests", rows.size(), [rows](Node& node, int row) {
            const QuestRow& quest = rows[size_t(row - 1)];
            fillQuest(node, quest, wayTo(quest.id));
        });
    }

private:
    enum Tab { DAILY = 1, ACHIEVEMENTS };

    void closed() override { closeChest(); }
    static void closeChest() { mGuiMgr.popGuiByName("gui21Table.taskTip"); }

    void showTab(Tab chosen) {
        tab = chosen;
        clearRows("quests");
        refresh();
    }

    // Returns which of the day's three chests is shown, because the window has room for one: the first that isn't
    // opened yet, or the last. Players who only know the town never see the third chest, because their tasks bring too
    // few points for it.
    static size_t shownChest(const DailyTasks& daily) {
        const size_t shown = daily.chests.size() - CheckIsNewRookie();
        size_t n = 0;
        while (n + 1 < shown && daily.chests[n].taken) ++n;
        return n;
    }

    std::string chestPicture(bool open = false) const {
        return pictureOfChest(tab == DAILY ? shownChest(getTaskTable()) : DAILY_CHESTS.size(), open);
    }

    void showChest(const std::string& name, int64_t have, int64_t need, bool taken) {
        const bool wasDue = chestStatus == BOX_CLAIMABLE;
        chestStatus = taken ? BOX_CLAIMED : need != 0 && have >= need ? BOX_CLAIMABLE : BOX_SHUT;
        // When the next day begins, the chest is shut again, and its popup closes.
        if (wasDue && chestStatus == BOX_SHUT) closeChest();
        child<Label>("pointsName")->set(name);
        child<Label>("points")->set(goalText(have, need));
        child<Progress>("bar")->part = need ? std::min(double(have) / double(need), 1.) : 0;
        child<Sprite>("look")->show(chestPicture(taken));
        child<Button>("chest")->enabled = !taken;
        child("ready")->visible = chestStatus == BOX_CLAIMABLE;
        play(chestStatus == BOX_CLAIMABLE ? "Timeline2" : "Timeline1");
    }

    void openChest() {
        const int id = tab == DAILY ? DAILY_CHESTS.at(shownChest(getTaskTable())) : AchieveChestTaskID;
        ChestOffer offer{.picture = chestPicture(), .state = chestStatus, .claim = [id] { claimTask(id); }};
        if (const auto task = Repository.Task[id]) {
            offer.title = task->Name, offer.condition = task->Rule, offer.rewards = taskRewards(*task);
        } else {
            const auto chest = Repository.Achieve[id];
            offer.title = chest->Name, offer.rewards = taskRewards(*chest);
            offer.condition = getAchieveTable().chest.strContent;
        }
        showChestTip("gui21Table.taskTip", offer, handleGetTaskReward);
    }

    void claimed(const Value& answer) {
        refresh();
        if (const Value& rewards = field(answer, "rewardTab"); !rewards.empty()) ShowRewardTip(rewards);
    }

    // The tasks about spending, returns to the city and daily rankings have no button that leads to a screen.
    static Way wayTo(int64_t task) {
        return task == SPENDING_TASK || task == AchieveID(0) || task == AchieveID(7) ? Way() : olderWayToTask(task);
    }

    void goTo(Button& button) {
        const int id = button.tag;
        if (lessonIsAt(LESSON_TASK_GO_TO) && lessonIsLeading()) return close(), RunRookieAtferMn();
        const Way way = wayTo(id);
        if (!way.go || refused(way.whyShut)) return;
        close();
        if (isMonthCard(id) && CheckIsNewRookie() && GetBasicInfo().unit.RookieStepNew < MARK_MONTH_CARD_SEEN) {
            RunRookieAtferMn();
            // Tells the server that the player has seen the month card. No other request does that.
            GetBasicInfo().sendServer("Rookie", int64_t(MARK_MONTH_CARD_SEEN));
        }
        way.go();
    }

    Tab tab;
    StageBoxState chestStatus = BOX_SHUT;
};

}  // namespace

void gui15Init(int tab) { openView<OlderTaskView>(tab); }
bool isTownTaskDue() {
    return (GetIsOpen_Task1() && anyDailyReward(getTaskTable())) ||
           (GetIsOpen_Task2() && getAchieveTable().anyReward());
}
std::string whyDailyTasksAreShut() { return GetIsOpen_Task1() ? "" : "通关征战3-9开启"; }
