#include "home/hangup_layer.h"

#include "engine/action.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "home/main_scene.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "runtime/screen_adapt.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

constexpr double HOLD_SECONDS = 2, PANEL_SECONDS = 5;
constexpr int TAPS_FOR_PANEL = 3;
constexpr double ROW_HEIGHT = 40;

struct Screen {
    Ref<Layout> layer;
    std::shared_ptr<TableView> tasks() const { return layer->child<TableView>("tasks"); }

    // The panel that sells many levels at once. It opens on the row that is held or tapped three times in a row.
    int64_t tapped = 0, panel = 0;  // task ids
    int taps = 0;
    double held = 0, panelLeft = 0;
    bool swallowTap = false;
} screen;

bool covers(const coin& price) { return GetCoinInfo().compareCoin(price) >= 0; }
hangupMgr& unit() { return GetHangupdMgr(); }

const HangUpRow* firstWithoutHarvest() {
    for (auto& [id, task] : unit().units)
        if (!task.autoHangup) return &*Repository.HangUp[id];
    return nullptr;
}

// Rows show the tasks in the order of their ids.
int64_t taskOfRow(int row) { return Repository.HangUp.ids().at(size_t(row - 1)); }
int rowOf(int64_t task) { return int(std::ranges::find(Repository.HangUp.ids(), task) - Repository.HangUp.ids().begin()) + 1; }

void refreshHeader() {
    Layout& layer = *screen.layer;
    layer.child<Label>("total")->set(GetCoinInfo().coin.getcoinstring());
    const HangUpRow* next = firstWithoutHarvest();
    layer.child("purchase")->visible = next;
    layer.child("allDone")->visible = !next;
    if (!next) return;
    layer.child<Plate>("nextPicture")->show(next->picture + ".jpg");
    layer.child<Label>("nextName")->set(next->Name);
    auto withGold = layer.child<Button>("buyWithGold");
    withGold->setText(tableCoin(next->AutomaticConsume).getcoinstring());
    withGold->enabled = covers(tableCoin(next->AutomaticConsume));
    layer.child<Button>("buyWithDiamonds")->setText(std::to_string(next->DiamondsConsume));
}

// ---- Rows

std::string cycleText(double seconds) {
    const int64_t left = int64_t(std::ceil(seconds));
    return left < 3600 ? minutesText(left) : clockText(left);
}

void showPrice(Node& button, const std::string& words, const coin& price) {
    auto& shown = dynamic_cast<Button&>(button);
    shown.setText(words);
    shown.child<Label>("price")->set(price.getcoinstring());
}

// The offers of the panel: ten levels, and the largest step that the purse covers.
struct Offers {
    int64_t few = 0, many = 0;  // 0: none
};
Offers offersFor(const HangUpRow& task) {
    const int64_t left = HangupMaxLevel - unit().level(task.ID);
    Offers offers{std::min<int64_t>(left, 10), left >= 100 ? 100 : 0};
    for (int64_t step : {1000, 10000})
        if (left >= step && covers(unit().getHangupConsume(task, step))) offers.many = step;
    return offers;
}

void fillOffer(Button& button, const HangUpRow& task, int64_t levels) {
    button.visible = levels > 0;
    button.tag = int(task.ID);
    if (levels == 0) return;
    const coin price = unit().getHangupConsume(task, levels);
    showPrice(button, "等级+" + std::to_string(levels), price);
    button.enabled = covers(price);
}

// Called each frame: cycles run, the purse fills, and the server may change a task unasked.
void fillRow(Node& row, int64_t id) {
    auto task = Repository.HangUp[id];
    const HangupRecord* record = unit().getUnit(id);
    if (!record) return;
    const bool open = record->level > 0, waits = open && record->finish && !record->autoHangup, full = record->level >= HangupMaxLevel;
    for (const char* button : {"detail", "harvest", "levelUp"}) row.child(button)->tag = int(id);
    row.child<Plate>("picture")->show(task->picture + ".jpg");
    row.child<Label>("name")->set(task->Name);
    row.child<Label>("level")->set(open ? "Lv." + coin::create(record->level).getcoinstring() : "");
    row.child<Label>("pay")->set("+" + unit().hangupRewardByLevel(*task).getcoinstring());

    auto cycle = row.child<Progress>("cycle");
    const double spent = open ? std::clamp(preciseGameTime() - double(record->worktime), 0., double(task->Time)) : 0;
    cycle->part = waits ? 1 : spent / task->Time;
    cycle->child<Label>("text")->set(cycleText(waits ? task->Time : task->Time - spent));

    row.child("harvest")->visible = open && !record->autoHangup;
    row.child<Button>("harvest")->enabled = waits;
    row.child("automatic")->visible = open && record->autoHangup;
    auto levelUp = row.child<Button>("levelUp");
    const coin price = unit().getHangupConsume(*task);
    showPrice(*levelUp, full ? "已满级" : open ? "升级" : "开启", full ? coin() : price);
    levelUp->enabled = !full && covers(open ? price : unit().openingPrice(id));

    const bool panel = screen.panel == id && open;
    row.child("bulk")->visible = panel;
    row.child<Button>("detail")->enabled = !panel;
    if (!panel) return;
    const Offers offers = offersFor(*task);
    fillOffer(*row.child<Button>("levelUp10"), *task, offers.few);
    fillOffer(*row.child<Button>("levelUpMore"), *task, offers.many);
}

// An arrow points at the dearest task that can be opened.
void refresh() {
    bool found = false;
    for (int row = int(Repository.HangUp.ids().size()); row >= 1; --row) {
        const int64_t id = taskOfRow(row);
        const bool opens = !found && unit().level(id) == 0 && covers(unit().openingPrice(id));
        found |= opens;
        auto shown = screen.tasks()->shown(row);
        if (!shown) continue;
        fillRow(*shown, id);
        shown->child("hint")->visible = opens;
    }
    refreshHeader();
}

// ---- Handlers

void levelsGained(int64_t task) {
    if (!screen.layer) return;
    if (auto row = screen.tasks()->shown(rowOf(task))) showLevelGained(row, {277, 20});
}

void buyLevels(int64_t task, int64_t levels) {
    if (!covers(unit().getHangupConsume(*Repository.HangUp[task], levels))) return;
    unit().hangupLevelup(task, levels, [task](const Value&) { levelsGained(task); });
}

void openPanel(int64_t task) {
    screen.panel = task;
    screen.panelLeft = PANEL_SECONDS;
}

void levelUp(Node& button) {
    if (std::exchange(screen.swallowTap, false)) return;  // the finger that has held the panel open leaves
    const int64_t task = button.tag;
    buyLevels(task, 1);
    screen.taps = std::exchange(screen.tapped, task) == task ? screen.taps + 1 : 1;
    if (screen.taps >= TAPS_FOR_PANEL && unit().level(task) > 0) openPanel(task);
}

// `many`: the larger of the panel's two steps.
void levelUpAtOnce(Node& button, bool many) {
    const Offers offers = offersFor(*Repository.HangUp[button.tag]);
    buyLevels(button.tag, many ? offers.many : offers.few);
    screen.panelLeft = PANEL_SECONDS;
}

void harvest(Node& button) {
    const HangupRecord* task = unit().getUnit(button.tag);
    if (!task || !task->finish) return;
    const coin pay = unit().hangupRewardByLevel(*Repository.HangUp[button.tag]);
    unit().manualHangup(button.tag, [pay](const Value&) { SMGui01DropIconAnimation("+" + pay.getcoinstring()); });
}

void buyHarvest(bool withDiamonds) {
    const HangUpRow* next = firstWithoutHarvest();
    if (!next) return;
    if (unit().level(next->ID) == 0) return showTip("请先开始此任务");
    auto done = [](const Value&) {
        refreshMainSceneTopBar();
        if (screen.layer) showLevelGained(screen.layer->child("effect"), {103, 193});
    };
    if (!withDiamonds) {
        if (covers(tableCoin(next->AutomaticConsume))) unit().setAutoHangup(next->ID, done);
    } else if (GetBasicInfo().unit.Gold < next->DiamondsConsume) {
        showTip("钻石不足");
    } else {
        unit().setAutoHangupByGold(next->ID, done);
    }
}

void openDetail(Node& row) {
    auto task = Repository.HangUp[row.tag];
    const int64_t bonus = hangupBonusPct(GetBasicInfo().unit.ReviveCount);
    auto window = openWindow("SMGui01.10", "SMGui01.10");
    window->child<Plate>("picture")->show(task->picture + ".jpg");
    window->child<Label>("name")->set(task->Name);
    window->child<Label>("level")->set("Lv." + std::to_string(unit().level(task->ID)));
    window->child<Label>("reward")->set("获得金币:" + unit().hangupRewardByLevel(*task).getcoinstring() +
                                        (bonus ? "(加成" + std::to_string(bonus) + "%)" : ""));
    window->child<Label>("time")->set("消耗时间:" + std::to_string(task->Time) + "s");
    window->child<Label>("price")->set("升级费用:" + unit().getHangupConsume(*task).getcoinstring());
}

// ---- The screen

// The task that comes next stands at the bottom: the dearest that can be opened, else the one behind the last that works.
int firstShownRow() {
    int open = 0, working = 0;
    for (int row = 1; row <= int(Repository.HangUp.ids().size()); ++row) {
        if (unit().level(taskOfRow(row)) > 0) working = row;
        else if (covers(unit().openingPrice(taskOfRow(row)))) open = row;
    }
    return std::max(1, (open ? open : working + 1) - 2);
}

void watchFinger(double seconds) {
    screen.panelLeft -= seconds;
    if (screen.panelLeft <= 0 && screen.panel) screen.panel = 0, screen.taps = 0;
    int64_t pressed = 0;
    for (auto& holder : director().holders(0))
        if (holder->name == "levelUp" && unit().level(holder->tag) > 0) pressed = holder->tag;
    screen.held = pressed ? screen.held + seconds : 0;
    if (screen.held < HOLD_SECONDS) return;
    screen.swallowTap = true;
    screen.taps = TAPS_FOR_PANEL;
    screen.tapped = pressed;
    openPanel(pressed);
}

void frame(double seconds) {
    watchFinger(seconds);
    refresh();
}

}  // namespace

NodePtr HangupLayer_init(const NodePtr& parent) {
    auto layer = parent->add(loadLayout("SMGui02"));
    screen = {.layer = layer};
    auto tasks = screen.tasks();
    const ListPlace place = getTableViewPosAndHeight(300, 49);
    tasks->size.h = place.height;
    tasks->position.y = place.y + place.height / 2;
    tasks->count = [] { return int(Repository.HangUp.ids().size()); };
    tasks->rowSize = [](int) { return Size{320, ROW_HEIGHT}; };
    tasks->row = [](int row, NodePtr old) {
        auto node = old ? old : loadLayout("SMGui02", "row");
        fillRow(*node, taskOfRow(row));
        return node;
    };
    tasks->reload();
    tasks->scrollToRow(firstShownRow());
    layer->onFrame = frame;
    refresh();
    stackWindow(*layer, "HangupLayer", {}, false);
    return layer;
}

void setHangupViewTotalTitle(const coin& balance) {
    if (screen.layer) screen.layer->child<Label>("total")->set(balance.getcoinstring());
}

ListPlace getTableViewPosAndHeight(double top, double bottom) {
    const Size frame = director().frameSize;
    const double height = frame.h / std::min(frame.w / Director::DESIGN.w, frame.h / Director::DESIGN.h) - top - bottom -
                          (iphoneX ? iphoneXOffSetY : 0);
    return {Director::DESIGN.h - top - height, height};
}

void showLevelGained(const NodePtr& on, Vec2 at) {
    auto effect = on->add(loadLayout("TXGUI04"));
    effect->position = at;
    effect->run(sequence({delay(effect->seconds("Timeline1")), removeSelf()}));
}

void loadHangupLayer() {
    bindHandler("SMGui0106_01", harvest);
    bindHandler("SMGui0106_02", levelUp);
    bindHandler("SMGui0106_03", [](Node& button) { levelUpAtOnce(button, false); });
    bindHandler("SMGui0106_04", [](Node& button) { levelUpAtOnce(button, true); });
    bindHandler("SMGui0106_99", openDetail);
    bindHandler("SMGui02_01", [](Node&) { buyHarvest(true); });
    bindHandler("SMGui02_02", [](Node&) { buyHarvest(false); });
}
