// Runs frames and scenes, and passes touches to the nodes that take them.
#include "engine/director.h"

#include "engine/fault.h"
#include "engine/tap_filter.h"
#include "engine/widgets.h"

namespace {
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

struct Finger {
    Touch touch;
    double began = 0;
    std::vector<Claim> claims;
    bool taken = false;                 // a node that steals touches, such as a list, has taken the touch and keeps it
    bool inVain = false;                // the touch was meant for something else and has no effect
    std::optional<TapFilter::Tap> tap;  // null if a node has stolen the touch, or if a button has ignored it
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
    bool playerActs = false;  // true while a touch or the return key is handled
    TapFilter taps;           // tells which nodes a touch is meant for

    // Returns the visible nodes at a place that take touches, in the order in which a touch is offered to them.
    std::vector<NodePtr> nodesAt(Vec2 at) const {
        std::vector<Candidate> candidates;
        if (scene) collect(scene, {}, at, INT_MAX, candidates);
        collect(overlay, {}, at, INT_MAX, candidates);
        std::ranges::reverse(candidates);
        std::ranges::stable_sort(candidates, {}, &Candidate::priority);
        std::vector<NodePtr> nodes;
        for (Candidate& one : candidates) nodes.push_back(std::move(one.node));
        return nodes;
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
        finger.tap.reset();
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
        s.taps.frameBegins(s.time);
        seconds *= speed;
        s.timers->advance(seconds);
        if (s.scene && !s.scene->ownClock) s.scene->advance(seconds);
        s.overlay->advance(seconds);
    });
    s.taps.frameEnds();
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
        const std::vector<NodePtr> nodes = s.nodesAt(at);
        TapFilter::Tap tap(at, nodes);
        for (const NodePtr& node : nodes) {
            const auto button = std::dynamic_pointer_cast<const Button>(node);
            const bool isMeant = s.taps.isMeantFor(*node);
            if (button && !isMeant) {
                // The button takes the touch without an effect. A list around the button can still be dragged.
                finger->claims.push_back({node, std::make_shared<TouchHandler>()});
                finger->inVain = true;
                return s.taps.touchIgnored(button);
            }
            auto handler = node->touch;
            bool claimed = false;
            if (handler && handler->began && node->onScreen())
                trapped([&] { claimed = handler->began(finger->touch); });
            if (!claimed) continue;
            if (!isMeant) {
                // The layer takes the touch, too, but stays open.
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

bool Director::isMeantFor(const Button& button) const { return state().taps.isMeantFor(button, true); }

void Director::screenChanged() {
    if (!state().playerActs) state().taps.screenChanged();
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
    state().work([&] {
        state().dropGoneClaims(*finger, true);
        const bool pressesButton = std::ranges::any_of(finger->claims, [](const Claim& claim) {
            auto button = std::dynamic_pointer_cast<Button>(claim.node.lock());
            return button && button->held();
        });
        state().tell(*finger, &TouchHandler::ended);
        state().taps.touchEnded(finger->tap, pressesButton);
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
