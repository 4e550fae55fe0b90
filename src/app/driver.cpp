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

// Wrapped and padded texts read the same as plain ones.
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

// The guide's own finger presses the button that it points at.
bool isPointedAt(const Node& node) { return fingeredButton().get() == &node; }

// Puts a finger on its middle, and leaves it there.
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

// The node that takes touches for this one: itself or the nearest above it.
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

// Nodes that are neither hidden nor outside the screen, from the top left. Parts of lists that are scrolled away belong
// to them, since a finger reaches them; `shown` tells which can be read.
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
    // A request that the game has just sent by itself covers the screen until its answer, a moment later.
    if (StopShowCloseTip()) pass(.1);
    auto nodes = targets(words);
    if (int(nodes.size()) < n) {
        trouble = nodes.empty() ? "nothing to tap says or is called " + words
                                : "only " + std::to_string(nodes.size()) + " of " + words;
        return false;
    }
    // One that lies under a window isn't meant: those that take the touch count.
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

// What has just come up under the last tap can't be pressed at once, and nobody would before he has seen it.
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
    pass(.1);  // a finger that rests before it leaves throws nothing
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
    if (director().onBack) director().onBack();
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
        // Mostly what is in front; now and then what a window should shield.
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
        // In the long frames of a slow device, since most of the work is in waiting.
        // Now and then he looks at what he has done.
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
    // Long stretches run in frames of a second between two minutes at the usual pace: timers are right in both.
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
