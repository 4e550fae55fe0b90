#include "ui/view.h"

#include "engine/director.h"
#include "engine/fault.h"
#include "engine/handlers.h"
#include "net/unit.h"
#include "runtime/game_clock.h"

namespace {

// All living views, in the order in which they were created or returned to the screen. The list is never destroyed,
// because scenes end after main().
std::vector<View*>& livingViews() {
    static auto* views = new std::vector<View*>;
    return *views;
}

void reportUnboundButtons(const Node& node, const std::string& file) {
    auto* button = dynamic_cast<const Button*>(&node);
    if (button && !button->onTap && !button->handler.empty() && !handlerFor(button->handler, *button))
        reportFault(file + ".xml", "nobody handles \"" + button->handler + "\"");
    for (auto& child : node.children()) reportUnboundButtons(*child, file);
}

// Returns the current hour of the game's clock. Each view refreshes when it changes, because countdowns and texts about
// days change with the hour. A shop may also have new goods then, so buttons sell something else.
uint64_t& hourOfGame() {
    static uint64_t hour;
    const auto now = uint64_t(gameTime() / 3600);
    if (std::exchange(hour, now) != now) director().screenChanged();
    return hour;
}

// Tells the director that a window has opened or closed. Popups that let touches through don't count, because the
// player goes on tapping behind them. Nor does the overlay of a wait for the server, which is mostly invisible.
void tellDirector(const Node& window) {
    if (window.z != Z_WAITING && keepsTouchesAway(window)) director().screenChanged();
}

}  // namespace

View::View(const std::string& layout) {
    load(layout);
    watchedUnits.push_back({&hourOfGame(), hourOfGame(), nullptr});
    livingViews().push_back(this);
    onEnter.push_back([this] { cameOnScreen(); });
    onExit.push_back([this] { leftScreen(); });
    auto cross = std::dynamic_pointer_cast<Button>(find("close"));
    if (cross && cross->handler.empty()) cross->onTap = whileOpen(&View::close);
}

View::View(const std::string& layout, const std::string& stackName, bool canClose) : View(layout) {
    blockTouches();
    stackAs(stackName, canClose);
}

View::~View() { std::erase(livingViews(), this); }

void View::stackAs(const std::string& name, bool canClose) {
    nameOnStack = name;
    closesByKey = canClose;
}

void View::cameOnScreen() {
    std::erase(livingViews(), this);
    livingViews().push_back(this);
    if (nameOnStack.empty() && !staysOffStack && keepsTouchesAway(*this)) stackAs(file);
    if (!nameOnStack.empty()) {
        mGuiMgr.push(nameOnStack, shared_from_this(), whileOpen(&View::close), closesByKey);
        tellDirector(*this);
    }
    opened();
    if (!onScreen()) return;
    for (Watch& watch : watchedUnits) watch.seen = *watch.changes;
    refresh();
    reportUnboundButtons(*this, file);
}

void View::leftScreen() {
    hasLeft = true;
    if (!nameOnStack.empty()) {
        mGuiMgr.pop(nameOnStack, this);
        tellDirector(*this);
    }
    closed();
}

std::shared_ptr<View> View::openOne(const std::weak_ptr<View*>& view) {
    auto living = view.lock();
    if (!living || !(*living)->isOpen()) return nullptr;
    return std::static_pointer_cast<View>((*living)->weak_from_this().lock());
}

std::shared_ptr<View> View::latest(bool (*fits)(const View*)) {
    for (auto view = livingViews().rbegin(); view != livingViews().rend(); ++view)
        if (auto open = fits(*view) ? openOne((*view)->existence) : nullptr) return open;
    return nullptr;
}

void showView(const std::shared_ptr<View>& view) { director().scene()->add(view, view->z ? view->z : WINDOWS); }

// ---- Reacting to changed records and to time

void View::addWatch(const NetAbstract& unit, std::function<void()> call) {
    watchedUnits.push_back({&unit.changes(), unit.changes(), std::move(call)});
}

void View::tick(double seconds) {
    Layout::tick(seconds);
    hourOfGame();
    bool outdated = false;
    for (size_t i = 0; i < watchedUnits.size(); ++i) {
        Watch& watch = watchedUnits[i];
        if (std::exchange(watch.seen, *watch.changes) == *watch.changes) continue;
        if (auto call = watch.call) trapped(call);
        else outdated = true;
    }
    if (outdated && onScreen()) trapped([this] { refresh(); });
}

void View::addRepeat(double seconds, std::function<void()> call) {
    auto start = [=, this] {
        if (!onScreen()) return;
        every(seconds, call);
        call();
    };
    onEnter.push_back(start);
    start();
}

// ---- Lists and tabs

int View::rowOf(const Node& sender) {
    for (const Node* node = &sender; node->parent(); node = node->parent())
        if (auto* table = dynamic_cast<const TableView*>(node->parent()->parent())) return table->rowOf(*node);
    return 0;
}

void View::loadRows(const std::string& table, int count, std::function<void(Node&, int)> fillRow) {
    auto rows = child<TableView>(table);
    rows->count = [count] { return count; };
    rows->fill = std::move(fillRow);
    rows->reload(count > 0);
}

void View::selectTab(const std::string& tabs, int chosen) {
    int tab = 1;
    for (; auto button = std::dynamic_pointer_cast<Button>(find(tabs + std::to_string(tab))); ++tab)
        button->selected = tab == chosen;
    if (chosen >= tab) reportFault(file + ".xml", "there is no " + tabs + std::to_string(chosen));
}
