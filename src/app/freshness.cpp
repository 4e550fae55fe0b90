#include "app/freshness.h"

#include <regex>

#include "engine/director.h"
#include "engine/fault.h"
#include "engine/timeline.h"
#include "engine/widgets.h"
#include "host/clock.h"
#include "net/network_wait.h"

namespace {

constexpr char SCROLLED[] = "a scrolled list";

bool isHidden(const Node& node) { return !node.visible || node.opacity < .02; }

void findViews(const NodePtr& node, std::vector<std::shared_ptr<View>>& found) {
    if (isHidden(*node)) return;
    if (auto view = std::dynamic_pointer_cast<View>(node)) found.push_back(view);
    for (auto& child : node->children()) findViews(child, found);
}

std::vector<std::shared_ptr<View>> openViews() {
    std::vector<std::shared_ptr<View>> views;
    if (auto scene = director().scene()) findViews(scene, views);
    findViews(director().overlay(), views);
    return views;
}

bool isPlaying(const Node& node) {
    if (isHidden(node)) return false;
    if (auto* layout = dynamic_cast<const Layout*>(&node))
        if (const std::string playing = layout->playing(); !playing.empty() && !layout->timelines.at(playing)->loop)
            return true;
    return std::ranges::any_of(node.children(), [](const NodePtr& child) { return isPlaying(*child); });
}

const Node* firstText(const Node& node) {
    if (isHidden(node)) return nullptr;
    if (!node.words().empty()) return &node;
    for (auto& child : node.children())
        if (auto found = firstText(*child)) return found;
    return nullptr;
}

// True if a view can be checked: its first text isn't covered, and it doesn't play an animation. The view's frame isn't
// looked at, because a view may cover its own frame while it is busy.
bool canBeJudged(const View& view) {
    const Node* text = firstText(view);
    return text && !isCovered(*text) && !isPlaying(view);
}

std::string withoutClocks(const std::string& text) {
    static const std::regex CLOCK("[0-9]+(:[0-9]+)+|[0-9]+秒|刚刚|[0-9]+(分钟|小时|天)前");
    return std::regex_replace(text, CLOCK, "…");
}

void read(const Node& node, std::vector<std::string>& words) {
    if (isHidden(node) || node.ownClock || node.fleeting) return;
    auto* list = dynamic_cast<const ScrollView*>(&node);
    if (list && (list->offset().x != 0 || list->offset().y != 0)) return words.push_back(SCROLLED);
    auto* panel = dynamic_cast<const Panel*>(&node);
    auto* button = dynamic_cast<const Button*>(&node);
    if (panel && (panel->style == "point" || panel->style == "badge")) words.push_back("a red point");
    else if (button) words.push_back((button->enabled ? "the button " : "the disabled button ") + button->handler);
    else if (const std::string text = node.words(); !text.empty()) words.push_back(withoutClocks(text));
    for (auto& child : node.children()) read(*child, words);
}

std::vector<std::string> wordsOf(const View& view) {
    std::vector<std::string> words;
    read(view, words);
    return words;
}

// Returns the first text of `words` that `others` doesn't contain.
std::string firstMissing(const std::vector<std::string>& words, const std::vector<std::string>& others) {
    auto missing = std::ranges::find_if(
        words, [&](auto& word) { return std::ranges::count(words, word) > std::ranges::count(others, word); });
    return missing == words.end() ? "nothing" : *missing;
}

// True if a test has changed the clock. Views with countdowns react one second later.
bool clockHasJumped(double seconds) {
    static double last = 0;
    const double before = std::exchange(last, hostClock.now());
    return std::abs(last - before - seconds) > .5;
}

}  // namespace

void FreshnessCheck::excuseOpenViews() {
    for (auto& view : openViews()) excused.insert(view);
}

// Runs just before the clock's next second, so that views with countdowns are up to date.
void FreshnessCheck::pass(double seconds) {
    constexpr double STILL = .9;
    if (clockHasJumped(seconds)) seen.clear(), sinceLook = 0;
    const double now = hostClock.now();
    if ((sinceLook += seconds) < STILL || now - std::floor(now) + seconds < 1 - 1e-6) return;
    sinceLook = 0;
    const auto before = std::exchange(seen, {});
    if (StopShowCloseTip() || director().isTouched()) return;
    NodeGuard guard;
    for (auto& view : openViews()) {
        if (!view->onScreen() || !canBeJudged(*view)) continue;
        if (auto earlier = before.find(view); earlier != before.end())
            trapped([&] { check(*view, earlier->second, wordsOf(*view)); });
        seen[view] = wordsOf(*view);
    }
}

void FreshnessCheck::check(View& view, const Words& before, const Words& now) {
    if (before.size() != now.size()) return;
    // Ignores texts that change by themselves, such as numbers that are counting up.
    auto still = [&](Words words) {
        for (size_t i = 0; i < std::min(words.size(), now.size()); ++i)
            if (before[i] != now[i]) words[i].clear();
        return words;
    };
    view.refresh();
    const Words shown = still(now), fresh = still(wordsOf(view));
    const bool isExcused = excused.erase(std::static_pointer_cast<View>(view.shared_from_this()));
    if (shown == fresh || isExcused || std::ranges::count(shown, SCROLLED) != std::ranges::count(fresh, SCROLLED))
        return;
    view.refresh();
    if (still(wordsOf(view)) != fresh) return;
    throw std::runtime_error(view.file + ".xml is out of date: it showed " + firstMissing(shown, fresh) +
                             " in place of " + firstMissing(fresh, shown));
}
