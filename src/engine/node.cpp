// The nodes of the scene graph: their parents and children, their places, timers, actions and touches, and the
// stand-ins for missing nodes.
#include "engine/node.h"

#include "engine/action.h"
#include "engine/fault.h"
#include "engine/layout.h"
#include "engine/painter.h"

namespace {
// A counter for jobs, which are the timers and actions of nodes. It rises with every job that starts, and with every
// pass through a tree of nodes that runs their jobs. A pass runs only jobs that started before it. So a job that starts
// in one frame first runs in the next, wherever its node is in the tree.
uint64_t moment = 0;
uint64_t passBegan = 0;

int openGuards = 0;
// Nodes that were removed while callbacks were running; they are kept alive until the callbacks end.
std::vector<NodePtr> removed;
const bool* runningActionEnded = nullptr;

uint64_t arrivals = 0;

// Calls all handlers. Works on a copy of the list, because a handler may add or remove handlers.
void callAll(const std::vector<std::function<void()>>& handlers) {
    if (handlers.empty()) return;
    for (auto& handler : std::vector(handlers)) trapped(handler);
}
}  // namespace

NodeGuard::NodeGuard() { ++openGuards; }

NodeGuard::~NodeGuard() {
    if (openGuards > 1) {
        --openGuards;
        return;
    }
    // Repeats until no removed node is left, because destroying a node may remove further nodes.
    while (!removed.empty()) {
        auto gone = std::move(removed);
        removed.clear();
    }
    --openGuards;
}

bool actionStopped() { return runningActionEnded && *runningActionEnded; }

struct Node::Clockwork {
    struct Job {
        TimerId id;
        uint64_t began;
        int tag = 0;
        ActionPtr action;  // the action that runs; null for a timer
        double interval = 0, elapsed = 0;
        bool repeats = false, ended = false;
        std::function<void()> call;
    };
    std::vector<std::unique_ptr<Job>> jobs;
    int running = 0;

    Job& add() {
        jobs.push_back(std::make_unique<Job>(Job{++moment, moment}));
        return *jobs.back();
    }

    template <class Which>
    void end(Which which) {
        for (auto& job : jobs)
            if (which(*job)) job->ended = true;
        tidy();
    }

    void run(Node& node, double seconds) {
        ++running;
        // Jobs that start during this pass are added at the end and wait for the next one.
        for (size_t i = 0, count = jobs.size(); i < count; ++i) {
            Job& job = *jobs[i];
            if (job.ended || job.began > passBegan) continue;
            if (job.action) runAction(node, job, seconds);
            else runTimer(job, seconds);
        }
        --running;
        tidy();
    }

private:
    static void runAction(Node& node, Job& job, double seconds) {
        const bool* outer = std::exchange(runningActionEnded, &job.ended);
        bool over = true;  // true if the action has ended, also if it has thrown an exception
        trapped([&] { over = job.action->step(node, seconds) >= 0; });
        if (over) job.ended = true;
        runningActionEnded = outer;
    }

    static void runTimer(Job& job, double seconds) {
        job.elapsed += seconds;
        // The timer may run a tiny moment early, which makes up for rounding errors in the sum of frame times.
        if (job.elapsed + 1e-9 < job.interval) return;
        if (!job.repeats) job.ended = true;
        else job.elapsed = job.interval > 0 ? std::max(0.0, std::fmod(job.elapsed + 1e-9, job.interval) - 1e-9) : 0;
        trapped(job.call);
    }

    void tidy() {
        if (!running) std::erase_if(jobs, [](auto& job) { return job->ended; });
    }
};

// ---- Parents and children

Node::~Node() {
    for (auto& child : childNodes) child->parentNode = nullptr;
}

void Node::attach(const NodePtr& child, int z) {
    if (child->parentNode) child->remove();
    child->z = z;
    child->arrival = ++arrivals;
    child->parentNode = this;
    auto behind =
        std::upper_bound(childNodes.begin(), childNodes.end(), z, [](int z, auto& other) { return z < other->z; });
    childNodes.insert(behind, child);
    if (entered) {
        NodeGuard guard;
        child->enter();
    }
}

void Node::remove() {
    if (!parentNode) return;
    NodeGuard guard;
    auto& siblings = parentNode->childNodes;
    auto place = std::find_if(siblings.begin(), siblings.end(), [&](auto& sibling) { return sibling.get() == this; });
    removed.push_back(std::move(*place));
    siblings.erase(place);
    parentNode = nullptr;
    if (entered) leave();
    endClockwork();
}

void Node::removeChildren() {
    NodeGuard guard;
    while (!childNodes.empty()) childNodes.back()->remove();
}

const std::vector<NodePtr>& Node::children() const {
    auto drawnBefore = [](const NodePtr& a, const NodePtr& b) {
        return a->z != b->z ? a->z < b->z : a->arrival < b->arrival;
    };
    if (!std::is_sorted(childNodes.begin(), childNodes.end(), drawnBefore))
        std::sort(childNodes.begin(), childNodes.end(), drawnBefore);
    return childNodes;
}

// Finds a node by name. Names of this layout come before names in the layouts that it contains, such as the cells of
// lists.
NodePtr Node::find(const std::string& name) const {
    std::vector<const Node*> layouts;
    const auto findOwn = [&](const auto& again, const Node& node) -> NodePtr {
        for (auto& child : node.childNodes)
            if (child->name == name) return child;
        for (auto& child : node.childNodes)
            if (dynamic_cast<const Layout*>(child.get())) layouts.push_back(child.get());
            else if (auto found = again(again, *child)) return found;
        return nullptr;
    };
    if (auto found = findOwn(findOwn, *this)) return found;
    for (const Node* layout : layouts)
        if (auto found = layout->find(name)) return found;
    return nullptr;
}

NodePtr Node::childWithTag(int tag) const {
    for (auto& child : childNodes)
        if (child->tag == tag) return child;
    return nullptr;
}

void Node::reportMissing(const std::string& member) const {
    std::string place = name.empty() ? "a node" : name;
    for (const Node* node = this; node; node = node->parentNode)
        if (auto layout = dynamic_cast<const Layout*>(node)) {
            place = layout->file + ".xml";
            break;
        }
    reportFault(place, (find(member) ? "another kind of node is called \"" : "there is no \"") + member + "\"");
}

void Node::enter() {
    entered = true;
    callAll(onEnter);
    for (Node* child : currentChildren())
        if (entered && child->parentNode == this && !child->entered) child->enter();
}

void Node::leave() {
    for (Node* child : currentChildren())
        if (child->parentNode == this && child->entered) child->leave();
    entered = false;
    callAll(onExit);
}

std::vector<Node*> Node::currentChildren() const {
    std::vector<Node*> nodes;
    nodes.reserve(childNodes.size());
    for (auto& child : childNodes) nodes.push_back(child.get());
    return nodes;
}

// ---- A node's place on the screen

Transform Node::toParent() const {
    double turn = -rotation * M_PI / 180, cosine = rotation == 0 ? 1 : std::cos(turn),
           sine = rotation == 0 ? 0 : std::sin(turn);
    Transform t{cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, 0, 0};
    Vec2 anchored = t.apply({anchor.x * size.w, anchor.y * size.h});
    t.tx = position.x - anchored.x;
    t.ty = position.y - anchored.y;
    return t;
}

Transform Node::toScene() const {
    Transform t = toParent();
    for (const Node* node = parentNode; node; node = node->parentNode) t = t.within(node->toParent());
    return t;
}

Rect Node::boundsInScene() const {
    Transform t = toScene();
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (Vec2 corner : {Vec2{0, 0}, Vec2{size.w, 0}, Vec2{0, size.h}, Vec2{size.w, size.h}}) {
        Vec2 p = t.apply(corner);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// ---- A node's actions and timers

Node::Clockwork& Node::clock() {
    if (!clockwork) clockwork = std::make_shared<Clockwork>();
    return *clockwork;
}

void Node::run(const std::shared_ptr<Action>& action, int tag) {
    auto& job = clock().add();
    job.action = action->copy();
    job.tag = tag;
    job.action->start(*this);
}

void Node::stopActions() {
    if (clockwork) clockwork->end([](auto& job) { return bool(job.action); });
}

void Node::stopActions(int tag) {
    if (clockwork) clockwork->end([&](auto& job) { return job.action && job.tag == tag; });
}

bool Node::running(int tag) const {
    if (!clockwork) return false;
    return std::ranges::any_of(clockwork->jobs,
                               [&](auto& job) { return job->action && !job->ended && job->tag == tag; });
}

bool Node::acting() const {
    return clockwork && std::ranges::any_of(clockwork->jobs, [](auto& job) { return job->action && !job->ended; });
}

TimerId Node::after(double seconds, std::function<void()> call) {
    auto& job = clock().add();
    job.interval = seconds;
    job.call = std::move(call);
    return job.id;
}

TimerId Node::every(double seconds, std::function<void()> call) {
    TimerId id = after(seconds, std::move(call));
    clockwork->jobs.back()->repeats = true;
    return id;
}

void Node::cancel(TimerId timer) {
    if (clockwork) clockwork->end([&](auto& job) { return job.id == timer && !job.action; });
}

void Node::endClockwork() {
    if (clockwork) clockwork->end([](auto&) { return true; });
    for (auto& child : childNodes) child->endClockwork();
}

void Node::advance(double seconds) {
    NodeGuard guard;
    // Keeps this node alive, because its owner may release it during the call.
    const auto self = weak_from_this().lock();
    uint64_t outer = std::exchange(passBegan, ++moment);
    step(seconds * pace);
    passBegan = outer;
}

void Node::step(double seconds) {
    if (clockwork) clockwork->run(*this, seconds);
    tick(seconds);
    if (auto call = onFrame) trapped([&] { call(seconds); });
    if (childNodes.empty()) return;
    // The guard in `advance` keeps removed nodes alive, so plain pointers are safe here. Removed nodes are skipped.
    for (Node* child : currentChildren())
        if (child->parentNode == this && !child->ownClock && child->pace > 0) child->step(seconds * child->pace);
}

// ---- A node's touches

void Node::blockTouches(int priority) {
    this->priority = priority;
    onTouch({.began = [](const Touch&) { return true; }, .everywhere = true});
}

// ---- Drawing a node

void Node::drawTree(Painter& painter) {
    if (!visible || opacity <= 0) return;
    Paint outer = painter.enter(*this);
    draw(painter);
    for (auto& child : children()) child->drawTree(painter);
    painter.now = outer;
}
