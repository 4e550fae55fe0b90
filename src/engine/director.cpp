// Runs frames and scenes, and passes touches to the nodes that take them.
#include "engine/director.h"

#include <regex>

#include "engine/double_click.h"
#include "engine/fault.h"
#include "engine/widgets.h"

namespace {
constexpr double REACTION = .35;   // the seconds that a player needs to react to a change on the screen
constexpr double QUICK_TAPS = .8;  // the seconds for which a player who taps quickly may go on without looking

struct Claim {
    std::weak_ptr<Node> node;
    // The node's touch handler. It is shared, so it stays valid if the node gets another handler during the touch.
    std::shared_ptr<TouchHandler> handler;
};

// A node that may take a touch. It has the lowest priority number of itself and the nodes around it.
struct Candidate {
    NodePtr node;
    int priority;
};

// Collects the texts on a node and its children. Numbers are left out, so that a price that rises with each tap doesn't
// count as a change. So are fleeting nodes, such as gains that fly up.
void gatherWords(const Node& node, std::multiset<std::string>& words) {
    static const std::regex NUMBER("[0-9][0-9.]*(万|亿|[a-z])?");
    if (!node.visible || node.fleeting) return;
    if (std::string own = std::regex_replace(node.words(), NUMBER, ""); !own.empty()) words.insert(std::move(own));
    for (auto& child : node.children()) gatherWords(*child, words);
}

// Describes a button at the moment of a tap: its own texts, the texts beside it in its row or card, and whether it is
// selected. The second tap of a double click presses the button only if this description still holds.
struct Offer {
    bool selected = false;
    std::multiset<std::string> words, around;

    Offer() = default;
    explicit Offer(const Button& button) : selected(button.selected) {
        constexpr double HIGHEST_CARD = 120;
        const Node* card = button.parent();
        while (card && card->size.h == 0) card = card->parent();
        gatherWords(button, words);
        if (card && card->size.h <= HIGHEST_CARD) gatherWords(*card, around);
    }
    // True if a button's later offer is still the same as this one. New texts may have appeared beside the button.
    bool standsIn(const Offer& later) const {
        return selected == later.selected && words == later.words && std::ranges::includes(later.around, around);
    }
};

// True if a tap on this button pays: its price shows the picture of a currency, or its text is only such a picture and
// a number. Cards and rows with a price don't count, because they open a window first. Nor do the levels of heroes and
// idle tasks, which players raise by many quick taps. Their price in idle gold has no picture.
bool takesPayment(const Button& button) {
    if (!button.style.starts_with("button")) return false;
    const auto price = std::dynamic_pointer_cast<Label>(button.find("price"));
    if (price && price->text.find("[pic:") != std::string::npos) return true;
    const std::string text = button.text();  // leaves out pictures
    return !text.empty() && text.find_first_not_of(" 0123456789") == std::string::npos;
}

// The latest tap. It prevents the second tap of a double click from doing something unintended. That tap doesn't press
// a button that has just appeared under the finger or whose offer has changed. It doesn't close a layer that has just
// appeared, which is still unread. And it doesn't pay again if the first tap has spent diamonds. Nor do further quick
// taps, until the player has had time to see what was bought. Close buttons always work, so several windows can be
// closed quickly.
struct Tap {
    Vec2 at;
    double time = -INFINITY;  // when the tap ended, or when the player could see that it has spent diamonds
    bool hasPaid = false;     // the tap has spent diamonds
    bool isRepeated = false;  // the player has tapped again at once after the payment
    std::vector<std::weak_ptr<Node>> met;
    // The button at `at`, even if a waiting overlay covered it; null if there was no button.
    std::weak_ptr<Node> button;
    Offer offer;
    int64_t purse = 0;  // the player's diamonds before the tap

    Tap() = default;
    Tap(Vec2 at, const std::vector<Candidate>& candidates) : at(at), purse(dearPurse()) {
        for (auto& [node, priority] : candidates) {
            met.push_back(node);
            auto* seen = dynamic_cast<const Button*>(node.get());
            if (seen && button.expired()) button = node, offer = Offer(*seen);
        }
    }
    bool isLongAgo(double now) const { return now - time > (isRepeated ? QUICK_TAPS : DOUBLE_CLICK); }
    // True if the button at the tap's place now offers something else. Other buttons count as unchanged.
    bool isOutdatedFor(const Node& node) const {
        return button.lock().get() == &node && !offer.standsIn(Offer(dynamic_cast<const Button&>(node)));
    }
    bool letsPress(const Button& next, double now) const {
        return isLongAgo(now) || !next.hit(next.toLocal(at)) || next.style == "close" ||
               (button.lock().get() == &next && offer.standsIn(Offer(next)) && !hasPaid);
    }
    bool letsSendAway(const Node& layer, double now) const {
        return isLongAgo(now) || std::ranges::any_of(met, [&](auto& one) { return one.lock().get() == &layer; });
    }
};

struct Finger {
    Touch touch;
    double began = 0;
    std::vector<Claim> claims;
    bool taken = false;      // a node that steals touches, such as a list, has taken the touch and keeps it
    bool inVain = false;     // the touch was meant for something else and has no effect
    std::optional<Tap> tap;  // recorded as the latest tap when the touch ends, unless a node has stolen the touch
};

// Collects the visible nodes at a place that take touches, in drawing order.
void collect(const NodePtr& node, const Transform& outer, Vec2 at, int priority, std::vector<Candidate>& found) {
    if (!node->visible) return;
    Transform toScene = node->toParent().within(outer);
    Vec2 local = toScene.inverse().apply(at);
    if (node->touch) {
        priority = std::min(priority, node->priority);
        if (node->touch->everywhere || node->hit(local)) found.push_back({node, priority});
    }
    if (!node->showsAt(local)) return;
    for (auto& child : node->children()) collect(child, toScene, at, priority, found);
}
}  // namespace

struct Director::State {
    NodePtr scene, next;
    NodePtr overlay = make<Node>();
    NodePtr timers = make<Node>();
    std::map<int, std::shared_ptr<Finger>> fingers;
    double time = 0;  // seconds of all frames so far, not changed by `speed`
    int busy = 0;
    Tap lastTap;

    // ---- Late taps. Shortly after the screen has changed by itself, a tap is still meant for what was there before.
    bool playerActs = false;     // true while a touch or the return key is handled
    double pressed = -INFINITY;  // when the player last pressed a button
    double changed = -INFINITY;  // when the screen last changed by itself

    bool hasJustChanged() const { return time - changed <= REACTION; }
    static bool closesByTap(const Node& layer) {
        return layer.touch && layer.touch->everywhere && layer.touch->ended && !layer.touch->moved;
    }
    // False if a tap can't be meant to close this layer, because the layer or the screen has only just changed.
    bool letsSendAway(const Node& layer) const {
        return !closesByTap(layer) || (!hasJustChanged() && lastTap.letsSendAway(layer, time));
    }

    // ---- Hasty taps. Players tap a list of rewards away without counting their taps. The further taps may hit
    // anything behind the list, but they must buy nothing. The guide's finger doesn't ask `isHasty`: it is never held
    // up.
    double dismissed = -INFINITY;  // when a tap last closed a list of rewards, or another layer that closes by a tap
    std::weak_ptr<Node> refused;   // the button that has ignored a hasty tap since then; it is grey until it reacts

    // True if a tap on this button would pay so soon after a dismissal that the player can't have meant it.
    bool isHasty(const Button& next) const { return time - dismissed <= QUICK_TAPS && takesPayment(next); }
    // Called after a tap. Also finds layers that a button on them has closed, such as a reward in its list.
    void noteDismissal(const Tap& tap) {
        for (auto& met : tap.met)
            if (auto layer = met.lock(); layer && !layer->onScreen() && closesByTap(*layer))
                dismissed = time, refused.reset();
    }

    void replaceScene() {
        // Changes scenes until no change is waiting, because a new scene may at once request another one.
        while (next) {
            NodeGuard guard;
            NodePtr old = std::exchange(scene, std::exchange(next, nullptr));
            if (old) {
                old->leave();
                old->endClockwork();
            }
            followScene();
            director().screenChanged();
            scene->enter();
        }
    }

    // Gives the overlay the rotation and stretch of the scene.
    void followScene() {
        overlay->anchor = scene->anchor;
        overlay->position = scene->position;
        overlay->scale = scene->scale;
        overlay->rotation = scene->rotation;
    }

    // Runs a callback. Scenes change only between callbacks: `busy` counts the running frames and touches.
    template <class Work>
    void work(Work work) {
        NodeGuard guard;
        const bool before = std::exchange(playerActs, true);
        ++busy;
        work();
        if (--busy == 0) replaceScene();
        playerActs = before;
    }

    std::shared_ptr<Finger> finger(int id, std::optional<Vec2> at = {}) {
        auto found = fingers.find(id);
        if (found == fingers.end()) return nullptr;
        Touch& touch = found->second->touch;
        if (at) touch.at = *at;
        touch.held = time - found->second->began;
        return found->second;
    }

    // Cancels the touch for nodes that have left the scene during it. At its end, also cancels it for a button whose
    // offer has changed under the finger, for example because its list has new rows.
    void dropGoneClaims(Finger& finger, bool atEnd = false) {
        std::vector<Claim> gone;
        std::erase_if(finger.claims, [&](Claim& claim) {
            auto node = claim.node.lock();
            if (node && node->onScreen() && !(atEnd && finger.tap && finger.tap->isOutdatedFor(*node))) return false;
            if (node) gone.push_back(claim);
            return true;
        });
        for (auto& claim : gone) tell(claim, finger, &TouchHandler::cancelled);
    }

    // Calls one of a handler's functions, unless its node no longer exists: the function would use the node.
    static void tell(Claim& claim, Finger& finger, std::function<void(const Touch&)> TouchHandler::*course) {
        const NodePtr node = claim.node.lock();
        auto& call = (*claim.handler).*course;
        if (node && call) trapped([&] { call(finger.touch); });
    }

    // Calls one of the handlers' functions (`course`) for all nodes that hold the touch. Skips nodes that an earlier
    // callback has removed from the scene.
    void tell(Finger& finger, std::function<void(const Touch&)> TouchHandler::*course) {
        for (auto& claim : std::vector(finger.claims)) {
            auto node = claim.node.lock();
            if (node && node->onScreen()) tell(claim, finger, course);
        }
    }

    void offerToThieves(Finger& finger) {
        if (finger.taken) return;
        for (auto& claim : std::vector(finger.claims))
            for (auto node = claim.node.lock(); node;
                 node = node->parent() ? node->parent()->shared_from_this() : nullptr)
                if (auto thief = node->touch; thief && thief->steals && thief->steals(finger.touch)) {
                    take(finger, node, thief);
                    return;
                }
    }

    void take(Finger& finger, const NodePtr& node, const std::shared_ptr<TouchHandler>& thief) {
        finger.taken = true;
        bool had = false;
        for (auto& claim : std::exchange(finger.claims, {{node, thief}}))
            if (claim.handler == thief) had = true;
            else tell(claim, finger, &TouchHandler::cancelled);
        if (!had && thief->began) trapped([&] { thief->began(finger.touch); });
    }
};

Director& director() {
    static Director director;
    return director;
}

Director::State& Director::state() const {
    static State state;
    if (!state.overlay->entered) {
        state.overlay->entered = state.timers->entered = true;
        state.overlay->size = DESIGN;
        state.overlay->name = "overlay";
    }
    return state;
}

void Director::run(NodePtr scene) {
    state().next = std::move(scene);
    if (!state().busy) state().replaceScene();
}

NodePtr Director::scene() const { return state().next ? state().next : state().scene; }
NodePtr Director::overlay() const { return state().overlay; }

void Director::frame(double seconds) {
    State& s = state();
    s.work([&] {
        s.playerActs = false;
        s.time += seconds;
        if (s.changed > s.time) s.changed = s.time;
        seconds *= speed;
        s.timers->advance(seconds);
        if (s.scene && !s.scene->ownClock) s.scene->advance(seconds);
        s.overlay->advance(seconds);
    });
    Tap& tap = s.lastTap;
    if (!tap.hasPaid && dearPurse() < tap.purse) tap.hasPaid = true, tap.time = s.time;
    pausedButton = nullptr;
    if (tap.isRepeated && !tap.isLongAgo(s.time)) pausedButton = tap.button.lock().get();
    else if (s.time - s.dismissed <= QUICK_TAPS) pausedButton = s.refused.lock().get();
    if (!s.busy) dropStandIns();
}

void Director::draw(Painter& painter) {
    if (state().scene) state().scene->drawTree(painter);
    state().overlay->drawTree(painter);
}

TimerId Director::after(double seconds, std::function<void()> call) {
    return state().timers->after(seconds, std::move(call));
}
TimerId Director::every(double seconds, std::function<void()> call) {
    return state().timers->every(seconds, std::move(call));
}
void Director::cancel(TimerId timer) { state().timers->cancel(timer); }

void Director::touchBegan(int id, Vec2 at) {
    State& s = state();
    if (s.fingers.contains(id)) touchCancelled(id);
    if (!multiTouch && !s.fingers.empty()) return;
    auto finger = s.fingers[id] = std::make_shared<Finger>(Finger{{id, at, at}, s.time});
    s.work([&] {
        std::vector<Candidate> candidates;
        if (s.scene) collect(s.scene, {}, at, INT_MAX, candidates);
        collect(s.overlay, {}, at, INT_MAX, candidates);
        std::ranges::reverse(candidates);
        std::ranges::stable_sort(candidates, {}, &Candidate::priority);

        Tap tap(at, candidates);
        for (auto& [node, priority] : candidates) {
            auto* button = dynamic_cast<const Button*>(node.get());
            if (button && (!isMeantFor(*button) || s.isHasty(*button))) {
                // The button takes the touch without an effect. A list around the button can still be dragged.
                finger->claims.push_back({node, std::make_shared<TouchHandler>()});
                finger->inVain = true;
                s.lastTap.isRepeated = s.lastTap.hasPaid;
                if (s.isHasty(*button)) s.refused = node;
                return;
            }
            auto handler = node->touch;
            bool claimed = false;
            if (handler && handler->began && node->onScreen())
                trapped([&] { claimed = handler->began(finger->touch); });
            if (!claimed) continue;
            if (!button && handler->ended && !s.letsSendAway(*node)) {
                handler = std::make_shared<TouchHandler>(*handler);
                handler->ended = nullptr;
                finger->inVain = true;
            }
            finger->claims.push_back({node, handler});
            if (!button && handler->ended) tap.button.reset();
            if (handler->swallow) break;
        }
        finger->tap = tap;
    });
}

bool Director::isMeantFor(const Button& button) const {
    const State& s = state();
    return s.lastTap.letsPress(button, s.time) && (!s.hasJustChanged() || button.style == "close");
}

void Director::screenChanged() {
    State& s = state();
    // The server's answer to a button changes the screen a little later. That isn't a change by itself.
    if (s.playerActs || s.time - s.pressed <= REACTION) return;
    s.changed = INFINITY;  // the player sees the change after this frame, so `frame` sets the time at the next one
}

void Director::back() {
    if (auto call = onBack) state().work([&] { trapped(call); });
}

bool Director::touchesInVain(int id) const {
    auto finger = state().finger(id);
    return finger && finger->inVain;
}

void Director::touchMoved(int id, Vec2 at) {
    auto finger = state().finger(id, at);
    if (!finger) return;
    state().work([&] {
        state().dropGoneClaims(*finger);
        state().offerToThieves(*finger);
        state().tell(*finger, &TouchHandler::moved);
    });
}

void Director::touchEnded(int id, Vec2 at) {
    auto finger = state().finger(id, at);
    if (!finger) return;
    state().fingers.erase(id);
    if (finger->tap && !finger->taken) {
        state().lastTap = *finger->tap;
        state().lastTap.time = state().time;
    }
    state().work([&] {
        state().dropGoneClaims(*finger, true);
        for (auto& claim : finger->claims)
            if (auto button = std::dynamic_pointer_cast<Button>(claim.node.lock()); button && button->held())
                state().pressed = state().time;
        state().tell(*finger, &TouchHandler::ended);
        if (finger->tap && !finger->taken) state().noteDismissal(*finger->tap);
    });
}

void Director::touchCancelled(int id) {
    auto finger = state().finger(id);
    if (!finger) return;
    state().fingers.erase(id);
    state().work([&] {
        for (auto& claim : std::vector(finger->claims)) state().tell(claim, *finger, &TouchHandler::cancelled);
    });
}

bool Director::isTouched() const { return !state().fingers.empty(); }

std::vector<NodePtr> Director::holders(int id) const {
    std::vector<NodePtr> nodes;
    if (auto finger = state().finger(id))
        for (auto& claim : finger->claims)
            if (auto node = claim.node.lock()) nodes.push_back(node);
    return nodes;
}
