#include "app/driver.h"

#include <random>

#include "app/samples.h"
#include "engine/director.h"
#include "engine/widgets.h"
#include "home/town/town.h"
#include "host/desktop.h"
#include "net/network_wait.h"
#include "puzzle/tutorial/dispatcher.h"
#include "quests/guide/guide_layers.h"
#include "quests/guide/guide_switch.h"
#include "quests/older/story_bubble.h"
#include "ui/window_stack.h"

namespace {
constexpr double STEP = 1.0 / 60;

// Removes spaces and line breaks, so that texts can be compared regardless of their layout.
std::string plain(const std::string& text) {
    std::string kept;
    for (char c : text)
        if (c != '\n' && c != ' ') kept += c;
    return kept;
}

bool isOrHolds(const Node& node, const Node& inner) {
    for (const Node* above = &inner; above; above = above->parent())
        if (above == &node) return true;
    return false;
}

// True if the tutorial's finger points at the button. The finger then presses the button itself.
bool isPointedAt(const Node& node) { return fingeredButton().get() == &node; }

// Touches the middle of a node without letting go. Returns whether the node receives the touch.
bool takesFinger(const Node& node) {
    const bool pointedAt = isPointedAt(node);
    director().touchBegan(0, node.boundsInScene().centre());
    return pointedAt ||
           std::ranges::any_of(director().holders(0), [&](auto& holder) { return isOrHolds(node, *holder); });
}

bool isInReach(const Node& node) {
    if (isPointedAt(node)) return true;
    const bool taken = takesFinger(node);
    director().touchCancelled(0);
    return taken;
}

bool leadsOut(const Node& node) {
    if (auto* button = dynamic_cast<const Button*>(&node); button && button->style == "close") return true;
    const std::string words = plain(node.words());
    for (const char* word : {"返回", "关闭", "退出", "取消", "确定", "放弃", "跳过"})
        if (words.find(word) != std::string::npos) return true;
    return std::ranges::any_of(node.children(), [](const NodePtr& child) { return !child->touch && leadsOut(*child); });
}

// Returns the node that receives touches for this one: itself, or the nearest parent that does.
NodePtr touchable(NodePtr node) {
    while (node && !node->touch) node = node->parent() ? node->parent()->shared_from_this() : nullptr;
    return node;
}
}  // namespace

Driver::Driver(Game& game) : game(game) {
    bindWindowOpeners();
    newPlayersSkipGuide = true;
    startsInTown = false;
}

struct Driver::Seen {
    NodePtr node;
    std::string words;
    Vec2 at;
};

// Returns all nodes that are neither hidden nor outside the screen, beginning at the top left. Parts of lists that must
// be scrolled to are included, because a finger can reach them. `shown` says which nodes can be read now.
std::vector<Driver::Seen> Driver::visible() const {
    std::vector<Seen> found;
    std::function<void(const NodePtr&)> walk = [&](const NodePtr& node) {
        if (!node->visible || node->opacity < .02) return;
        found.push_back({node, plain(node->words()), node->boundsInScene().centre()});
        for (auto& child : node->children()) walk(child);
    };
    if (auto scene = director().scene()) walk(scene);
    walk(director().overlay());
    std::ranges::stable_sort(found, [](const Seen& a, const Seen& b) {
        return std::abs(a.at.y - b.at.y) > 4 ? a.at.y > b.at.y : a.at.x < b.at.x;
    });
    return found;
}

namespace {
bool shown(const Node& node, Vec2 at) {
    return isInSight(node, at) && Rect{0, 0, Director::DESIGN.w, Director::DESIGN.h}.overlaps(node.boundsInScene());
}
}  // namespace

std::vector<NodePtr> Driver::targets(const std::string& words) const {
    std::string wanted = plain(words);
    auto all = visible();
    auto matching = [&](auto fits) {
        std::vector<NodePtr> nodes;
        for (auto& seen : all)
            if (fits(seen))
                if (auto target = touchable(seen.node); target && !std::ranges::count(nodes, target))
                    nodes.push_back(target);
        return nodes;
    };
    auto nodes = matching([&](const Seen& seen) { return seen.words == wanted; });
    if (nodes.empty())
        nodes = matching([&](const Seen& seen) {
            auto* button = dynamic_cast<Button*>(seen.node.get());
            return seen.node->name == words || (button && button->handler == words);
        });
    if (nodes.empty()) nodes = matching([&](const Seen& seen) { return seen.words.find(wanted) != std::string::npos; });
    return nodes;
}

void Driver::scrollTo(Node& node) {
    for (Node* above = node.parent(); above; above = above->parent()) {
        auto* view = dynamic_cast<ScrollView*>(above);
        if (!view) continue;
        Vec2 at = view->toLocal(node.boundsInScene().centre());
        if (Rect{0, 0, view->size.w, view->size.h}.contains(at)) continue;
        view->scrollTo({view->offset().x + at.x - view->size.w / 2, view->offset().y + view->size.h / 2 - at.y});
        pass(STEP);
    }
}

bool Driver::press(const std::string& words, int n, double seconds) {
    // If the game is waiting for the server's answer, gives it a moment.
    if (StopShowCloseTip()) pass(.1);
    auto nodes = targets(words);
    if (int(nodes.size()) < n) {
        trouble = nodes.empty() ? "nothing to tap says or is called " + words
                                : "only " + std::to_string(nodes.size()) + " of " + words;
        return false;
    }
    // Nodes below a window are skipped: only those that receive the touch count.
    for (auto& node : nodes) {
        scrollTo(*node);
        Vec2 at = node->boundsInScene().centre();
        if (!takesFinger(*node) || --n > 0) {
            director().touchCancelled(0);
            continue;
        }
        tapSeen(at, seconds);
        return true;
    }
    trouble = words + " is there, but something in front of it takes the touch";
    return false;
}

// Touches a point again until the game accepts it. The game ignores taps on a button that has only just appeared under
// the last tap.
void Driver::tapSeen(Vec2 at, double seconds) {
    while (director().touchesInVain(0)) {
        director().touchCancelled(0);
        pass(STEP);
        director().touchBegan(0, at);
    }
    pass(std::max(seconds, STEP));
    director().touchEnded(0, at);
    pass(STEP);
}

bool Driver::tap(const std::string& words, int n) { return press(words, n, 0); }
bool Driver::hold(const std::string& words, double seconds, int n) { return press(words, n, seconds); }

bool Driver::reaches(const std::string& words) {
    return std::ranges::any_of(targets(words), [](const NodePtr& node) { return isInReach(*node); });
}

void Driver::touch(Vec2 at, double seconds) {
    director().touchBegan(0, at);
    pass(std::max(seconds, STEP));
    director().touchEnded(0, at);
    pass(STEP);
}

void Driver::drag(Vec2 from, Vec2 to) {
    constexpr int STEPS = 12;
    director().touchBegan(0, from);
    for (int i = 1; i <= STEPS; ++i) {
        pass(STEP);
        director().touchMoved(0, from + (to - from) * (double(i) / STEPS));
    }
    pass(.1);  // the finger rests before it is lifted, so that the content doesn't keep moving
    director().touchEnded(0, to);
    pass(STEP);
}

void Driver::pinch(Vec2 around, double factor) {
    constexpr int STEPS = 12;
    double near = 40, far = near * factor;
    auto fingers = [&](double apart, auto course) {
        (director().*course)(0, around - Vec2{apart, 0});
        (director().*course)(1, around + Vec2{apart, 0});
    };
    fingers(near, &Director::touchBegan);
    for (int i = 1; i <= STEPS; ++i) {
        pass(STEP);
        fingers(near + (far - near) * i / STEPS, &Director::touchMoved);
    }
    fingers(far, &Director::touchEnded);
    pass(STEP);
}

bool Driver::type(const std::string& text) {
    auto* field = TextField::current();
    if (!field) {
        trouble = "no text field was tapped";
        return false;
    }
    field->type(text);
    pass(STEP);
    return true;
}

bool Driver::untilGuided(double seconds) {
    for (; !fingeredButton() && !guideSpeaks() && !storyIsTold() && !puzzle::awaitedGesture(); seconds -= STEP) {
        if (seconds <= 0) {
            trouble = "the guide neither points nor speaks";
            return false;
        }
        frame(STEP);
    }
    return true;
}

void Driver::followGuide() {
    if (const auto asked = puzzle::awaitedGesture())
        return asked->from == asked->to ? touch(asked->from) : drag(asked->from, asked->to);
    auto button = fingeredButton();
    const Vec2 middle{Director::DESIGN.w / 2, Director::DESIGN.h / 2};
    if (!storyIsTold()) {
        const Vec2 at = button ? button->boundsInScene().centre() : middle;
        director().touchBegan(0, at);
        return tapSeen(at, 0);
    }
    while (storyIsTold()) touch(middle);
}

void Driver::back() {
    director().back();
    pass(STEP);
}

std::vector<Driver::Seen> Driver::touchPlaces() const {
    std::vector<Seen> places = visible();
    std::erase_if(places, [](const Seen& seen) { return !seen.node->touch || !shown(*seen.node, seen.at); });
    return places;
}

std::vector<NodePtr> Driver::inReach() const {
    std::vector<NodePtr> nodes;
    for (const Seen& place : touchPlaces())
        if (isInReach(*place.node)) nodes.push_back(place.node);
    return nodes;
}

bool Driver::tapWayOut(unsigned which) {
    std::vector<NodePtr> places = inReach();
    std::erase_if(places, [](const NodePtr& place) { return !leadsOut(*place); });
    if (!places.empty()) touch(places[which % places.size()]->boundsInScene().centre());
    return !places.empty();
}

bool Driver::findWayTo(const std::vector<std::string>& buttons) {
    std::mt19937 chance;
    for (int tries = 0; tries < 300; ++tries) {
        if (exitWanted || std::ranges::any_of(buttons, [this](auto& button) { return reaches(button); })) return true;
        if (chance() % 4 == 0) back();
        else if (chance() % 8 == 0 || !tapWayOut(unsigned(chance()))) wander(1, unsigned(chance()));
        pass(1);
    }
    return false;
}

void Driver::wander(int steps, unsigned seed, std::FILE* trail) {
    std::mt19937 chance(seed);
    auto upTo = [&](size_t n) { return size_t(chance() % n); };
    for (int i = 0; i < steps; ++i) {
        std::vector<Seen> places = touchPlaces();
        const size_t what = upTo(20);
        // Random touches mostly choose nodes that can be reached, and sometimes one that a window should block.
        if (upTo(5) > 0) std::erase_if(places, [](const Seen& place) { return !isInReach(*place.node); });
        if (what == 0 || places.empty()) {
            if (trail) std::fprintf(trail, "back\n");
            back();
        } else {
            const Seen& place = places[upTo(places.size())];
            const Vec2 at = place.at;
            if (trail)
                std::fprintf(trail, "touch %.0f %.0f  %s %s\n", at.x, at.y, place.node->name.c_str(),
                             place.words.c_str());
            if (what == 1) drag(at, at + Vec2{0, 80});
            else touch(at);
            if (what < 5) touch(at);
        }
        // Random play spends most of its time waiting, so it uses the long frames of a slow device. Some waits are
        // longer, like those of a player who looks at the result.
        for (int frames = what < 12 ? 1 : what < 19 ? 10 : 25; frames > 0; --frames) frame(0.1);
    }
}

bool Driver::sees(const std::string& words) const {
    std::string wanted = plain(words);
    return std::ranges::any_of(visible(), [&](const Seen& seen) {
        return seen.words.find(wanted) != std::string::npos && shown(*seen.node, seen.at);
    });
}

std::vector<std::string> Driver::texts() const {
    std::vector<std::string> texts;
    for (auto& seen : visible())
        if (!seen.words.empty() && shown(*seen.node, seen.at)) texts.push_back(seen.node->words());
    return texts;
}

void Driver::frame(double seconds) {
    game.frame(seconds);
    freshness.pass(seconds);
}

void Driver::hearOfGift() {
    for (int frames = 0; frames < 6; ++frames) game.frame(STEP);
    freshness.excuseOpenViews();
}

void Driver::pass(double seconds) {
    // Long waits use frames of one second, except for the first and last minute, so that timers are correct in both.
    while (seconds > 1e-9) {
        double step = std::min(seconds, seconds > 61 ? 1 : STEP);
        frame(step);
        seconds -= step;
    }
}

bool Driver::until(const std::string& words, double seconds) {
    for (; !sees(words); seconds -= STEP) {
        if (seconds <= 0) {
            trouble = "waited in vain for " + words;
            return false;
        }
        frame(STEP);
    }
    return true;
}
