#include "home/hangup_layer.h"

#include "dialogs/tooltip.h"
#include "engine/action.h"
#include "engine/director.h"
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "home/level_presses.h"
#include "home/main_scene.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"
#include "runtime/game_clock.h"
#include "runtime/screen_adapt.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr double ROW_HEIGHT = 38;
constexpr int FIRST_TAG = 100;  // tag of the first row's buttons; a row's details have the tag 0

// Rows count from 0 and show the idle tasks in the order of their ids.

hangupMgr& unit() { return GetHangupdMgr(); }

int rowCount() { return int(Repository.HangUp.ids().size()); }
const HangUpRow& taskOf(int row) { return *Repository.HangUp[Repository.HangUp.ids().at(size_t(row))]; }
int64_t levelOf(int row) { return unit().level(taskOf(row).ID); }

// True if the player can pay for the task's next level. Opening a closed task also costs the prices of all closed tasks
// before it.
bool canRaise(const HangUpRow& task) {
    const int64_t level = unit().level(task.ID);
    return level < HangupMaxLevel &&
           GetCoinInfo().covers(level > 0 ? unit().getHangupConsume(task) : unit().openingPrice(task.ID));
}

// Returns the row of the most expensive task that the player can open; -1 if there is none.
int rowToOpen() {
    int found = -1;
    for (int row = 0; row < rowCount(); ++row) {
        if (levelOf(row) > 0) continue;
        if (!canRaise(taskOf(row))) break;
        found = row;
    }
    return found;
}

const HangUpRow* firstWithoutHarvest() {
    for (auto& [id, task] : unit().units)
        if (!task.autoHangup) return &*Repository.HangUp[id];
    return nullptr;
}

// ---- The rows in the list of idle tasks

void showPrice(Button& button, const std::string& words, const coin& price) {
    button.setText(words);
    button.child<Label>("price")->set(price.getcoinstring());
}

// The two offers to raise an idle task by many levels at once. The small one is for 10 levels. The large one is for
// 100, or for 1000 or 10000 if the player can pay for them. A closed task has no offers.
struct Offers {
    int64_t few = 0, many = 0;  // the number of levels in each offer; 0 if there is no such offer
};
Offers offersFor(const HangUpRow& task) {
    if (unit().level(task.ID) == 0) return {};
    const int64_t left = HangupMaxLevel - unit().level(task.ID);
    Offers offers{std::min<int64_t>(left, 10), left >= 100 ? 100 : 0};
    for (int64_t step : {1000, 10000})
        if (left >= step && GetCoinInfo().covers(unit().getHangupConsume1(task, step))) offers.many = step;
    return offers;
}

void fillOffer(Button& button, const HangUpRow& task, int64_t levels) {
    button.visible = levels > 0;
    if (levels == 0) return;
    const coin price = unit().getHangupConsume1(task, levels);
    showPrice(button, "等级+" + std::to_string(levels), price);
    button.enabled = GetCoinInfo().covers(price);
}

void fillPanel(Layout& cell, int row, bool shown) {
    const Offers offers = shown ? offersFor(taskOf(row)) : Offers();
    cell.child("bulk")->visible = offers.few > 0;
    cell.child<Button>("detail")->enabled = offers.few == 0;
    fillOffer(*cell.child<Button>("levelUp10"), taskOf(row), offers.few);
    fillOffer(*cell.child<Button>("levelUpMore"), taskOf(row), offers.many);
}

void fillCycle(Layout& cell, const HangUpRow& task, const HangupRecord& record, bool waits) {
    const bool runs = record.level > 0 && !waits;
    const double spent = runs ? std::clamp(preciseGameTime() - double(record.worktime), 0., double(task.Time)) : 0;
    const int64_t left = int64_t(std::ceil(task.Time - spent));
    auto bar = cell.child<Progress>("cycle");
    bar->style = record.autoHangup ? "bar.gold" : "bar.jade";
    bar->part = waits ? 1 : spent / task.Time;
    cell.child<Label>("time")->set(left < 3600 || record.level == 0 ? minutesText(left) : clockText(left));
    cell.child("harvest")->visible = record.level > 0 && !record.autoHangup;
    cell.child<Button>("harvest")->enabled = waits;
    cell.child("automatic")->visible = record.level > 0 && record.autoHangup;
}

// The states of an idle task's row. Each value is the number of the layout's timeline that shows the state.
enum RowState { CLOSED = 1, AFFORDABLE, RUNNING, FINISHED, HIGHEST };

// Shows a task in its row. Called in every frame, because cycles progress, the balance grows, and the server may change
// a task at any time.
void fillRow(Layout& cell, int row, bool withPanel) {
    const HangUpRow& task = taskOf(row);
    const HangupRecord* record = unit().getUnit(task.ID);
    if (!record) return;
    const bool open = record->level > 0, waits = open && record->finish && !record->autoHangup;
    const coin price = unit().getHangupConsume(task);
    const RowState state = !open                             ? (GetCoinInfo().covers(price) ? AFFORDABLE : CLOSED)
                           : record->level >= HangupMaxLevel ? HIGHEST
                           : waits                           ? FINISHED
                                                             : RUNNING;
    if (std::exchange(cell.tag, state) != state) cell.play("Timeline" + std::to_string(state));

    cell.child("detail")->tag = row;
    for (const char* button : {"harvest", "levelUp", "levelUp10", "levelUpMore"})
        cell.child(button)->tag = FIRST_TAG + row;
    cell.child<Plate>("picture")->show(task.picture + ".jpg");
    cell.child<Label>("name")->set(task.Name);
    cell.child<Label>("level")->set(open ? "Lv." + coin::create(record->level).getcoinstring() : "");
    const coin pay = unit().hangupRewardByLevel(task);
    cell.child<Label>("pay")->set("+" + pay.getcoinstring());
    auto levelUp = cell.child<Button>("levelUp");
    // Amounts are whole numbers. So with a bonus, one level can bring 1 and the next one 2.
    coin gain = hangupPay(task, record->level + 1, GetBasicInfo().unit.ReviveCount);
    gain.minuscoin(pay);
    showPrice(*levelUp, open ? "升级+" + gain.getcoinstring() : "开启", price);
    levelUp->enabled = canRaise(task);
    fillCycle(cell, task, *record, waits);
    fillPanel(cell, row, withPanel);
}

class TaskDetailView : public View {
public:
    explicit TaskDetailView(const HangUpRow& task) : View("SMGui01.10", "SMGui01.10") {
        on("SMGui0110_01", &View::close);
        const int64_t bonus = hangupBonusPct(GetBasicInfo().unit.ReviveCount);
        child<Plate>("picture")->show(task.picture + ".jpg");
        child<Label>("name")->set(task.Name);
        child<Label>("level")->set("Lv." + std::to_string(unit().level(task.ID)));
        child<Label>("reward")->set("获得铜钱:" + unit().hangupRewardByLevel(task).getcoinstring() +
                                    (bonus ? "(加成" + std::to_string(bonus) + "%)" : ""));
        child<Label>("time")->set("消耗时间:" + std::to_string(task.Time) + "s");
        child<Label>("price")->set("升级费用:" + unit().getHangupConsume(task).getcoinstring());
    }
};

// ---- The screen with the list of idle tasks

class HangupView : public View {
public:
    HangupView() : View("SMGui02") {
        stackAs("HangupLayer", false);
        addTip(child<Button>("purse"), COIN);
        on("SMGui0106_01", [](int button) { harvest(button - FIRST_TAG); });
        on("SMGui0106_02", [this](int button) { levelUp(button - FIRST_TAG); });
        on("SMGui0106_03", [this](int button) { levelUpAtOnce(button - FIRST_TAG, &Offers::few); });
        on("SMGui0106_04", [this](int button) { levelUpAtOnce(button - FIRST_TAG, &Offers::many); });
        on("SMGui0106_99", [](int row) { openView<TaskDetailView>(taskOf(row)); });
        on("SMGui02_01", [] { buyHarvest(true); });
        on("SMGui02_02", [] { buyHarvest(false); });
        onFrame = [this](double passed) { frame(passed); };
        watch(GetCoinInfo(), [] { setHangupViewTotalTitle(GetCoinInfo().coin); });

        tasks->rowSize = [](int) { return Size{320, ROW_HEIGHT}; };
        tasks->row = [](int, const NodePtr& old) -> NodePtr { return old ? old : loadLayout("SMGui01.06"); };
        showRows("tasks", size_t(rowCount()), [this](Node& cell, int row) {
            cell.tag = 0;  // the row doesn't show the state of a task yet
            cell.child("hint")->visible = false;
            fillRow(static_cast<Layout&>(cell), row - 1, presses.offers(row - 1));
        });
        // While the guide teaches idle tasks it points at the first one, so the list doesn't scroll.
        if (GetBasicInfo().unit.RookieStep > STEP_IDLE_AUTOMATIC) scrollToNextTask();
        frame(0);
    }

    std::shared_ptr<Layout> shown(int row) const { return std::static_pointer_cast<Layout>(tasks->shown(row + 1)); }

private:
    void closed() override { closeView<TaskDetailView>(); }

    // Scrolls to the task that comes next: the row after the most expensive task that can be opened, or else after the
    // last open one.
    void scrollToNextTask() {
        int last = rowToOpen();
        if (last <= 0)
            for (last = rowCount() - 1; last > 0 && levelOf(last) == 0;) --last;
        if (!shown(last + 1)) tasks->scrollTo({0, (last + 2) * ROW_HEIGHT - tasks->size.h});
    }

    void frame(double passed) {
        const int hinted = rowToOpen();
        bool held = false;
        presses.pass(passed);
        for (int row = 0; row < rowCount(); ++row) {
            auto cell = shown(row);
            if (!cell) continue;
            held |= presses.watch(row, *cell, levelOf(row) > 0 && cell->child<Button>("levelUp")->held(), passed);
            fillRow(*cell, row, presses.offers(row));
            auto hint = cell->child<Layout>("hint");
            hint->visible = row == hinted;
            if (hint->visible && hint->playing().empty()) hint->play("Timeline1");
        }
        swallowTap = held;
        showHeader();
    }

    void showHeader() {
        child<Label>("total")->set(GetCoinInfo().coin.getcoinstring());
        const HangUpRow* next = firstWithoutHarvest();
        child("purchase")->visible = next;
        child("allDone")->visible = !next;
        if (!next) return;
        child<Plate>("nextPicture")->show(next->picture + ".jpg");
        child<Label>("nextName")->set(next->Name);
        auto withGold = child<Button>("buyWithGold");
        withGold->setText(tableCoin(next->AutomaticConsume).getcoinstring());
        withGold->enabled = GetCoinInfo().covers(tableCoin(next->AutomaticConsume));
        child<Button>("buyWithDiamonds")->setText(std::to_string(next->DiamondsConsume));
    }

    void buyLevels(int row, int64_t levels) {
        unit().hangupLevelup(taskOf(row).ID, levels, whileOpen([this, row, opens = levelOf(row) == 0] {
                                 if (auto cell = shown(row); cell && !opens)
                                     showLevelGained(shared_from_this(), *cell->child("levelUp"));
                             }));
    }

    void levelUp(int row) {
        if (std::exchange(swallowTap, false)) return;
        if (canRaise(taskOf(row))) buyLevels(row, 1);
        presses.tapped(row);
    }

    void levelUpAtOnce(int row, int64_t Offers::*offer) {
        const int64_t levels = offersFor(taskOf(row)).*offer;
        if (levels > 0 && GetCoinInfo().covers(unit().getHangupConsume1(taskOf(row), levels))) buyLevels(row, levels);
        presses.bought(row);
    }

    static void harvest(int row) {
        const HangUpRow& task = taskOf(row);
        const HangupRecord* record = unit().getUnit(task.ID);
        if (!record || !record->finish) return;
        unit().manualHangup(task.ID, [pay = unit().hangupRewardByLevel(task)](const Value&) { showHangupEarned(pay); });
    }

    static void buyHarvest(bool withDiamonds) {
        const HangUpRow* next = firstWithoutHarvest();
        if (!next) return;
        if (unit().level(next->ID) == 0) return showTip("请先开始此任务");
        auto done = [](const Value&) {
            if (auto view = findView<HangupView>()) view->child<Layout>("bought")->play("Timeline1");
        };
        if (!withDiamonds) {
            if (GetCoinInfo().covers(tableCoin(next->AutomaticConsume))) unit().setAutoHangup(next->ID, done);
        } else if (GetBasicInfo().unit.Gold < next->DiamondsConsume) {
            showTip("钻石不足");
        } else {
            // Asks, because the button stands close above 升级, which players tap in quick succession.
            ShowGoldCostTip("是否花费钻石让" + next->Name + "自动收获？", next->DiamondsConsume, {},
                            [=] { unit().setAutoHangupByGold(next->ID, done); });
        }
    }

    const std::shared_ptr<TableView> tasks = child<TableView>("tasks");
    LevelPresses presses;
    // Ignores the release of a finger that has opened the panel by holding, so that it doesn't buy levels.
    bool swallowTap = false;
};

}  // namespace

NodePtr HangupLayer_init(const NodePtr& parent) { return parent->add(make<HangupView>()); }

void showHangupEarned(const coin& amount) {
    if (openedTab(TAB_HANGUP)) SMGui01DropIconAnimation("+" + amount.getcoinstring());
}

HangupAnchors getHangupMenuPoint() {
    auto view = findView<HangupView>();
    if (!view) return {};
    auto button = [first = view->shown(0)](const char* name) { return first ? first->child<Button>(name) : nullptr; };
    return {button("levelUp"), button("harvest"), view->child<Button>("buyWithGold")};
}

void setHangupViewTotalTitle(const coin& balance) {
    if (auto view = findView<HangupView>()) view->child<Label>("total")->set(balance.getcoinstring());
}

void showLevelGained(const NodePtr& layer, const Node& over) {
    showLevelGained(layer, layer->toLocal(over.boundsInScene().centre()));
}

void showLevelGained(const NodePtr& on, Vec2 at) {
    auto effect = on->add(loadLayout("TXGUI04"));
    effect->position = at;
    effect->run(sequence({delay(effect->seconds("Timeline1")), removeSelf()}));
    // An animation stops when its layer leaves the screen. So the effect for the new level is removed when the layer
    // returns.
    effect->onEnter.push_back([effect = effect.get()] { effect->run(removeSelf()); });
}
