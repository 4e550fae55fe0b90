// The scene graph: whatever stands on the screen is a node, held by its parent.
#pragma once

#include "engine/geometry.h"
#include "engine/ref.h"

class Action;
class Painter;
class Node;
using NodePtr = std::shared_ptr<Node>;
using TimerId = uint64_t;

enum class Blend : uint8_t { Normal, Add, Multiply };

struct Touch {
    int id = 0;       // the finger, from 0
    Vec2 at, from;    // now and where it began, in the scene's points; Node::toLocal converts
    double held = 0;  // seconds since it began
};

constexpr int MENU_PRIORITY = -128;  // of buttons, lists and the windows that block what is behind them

// What a node does with touches. Nodes are asked by their `priority`, the lower one first (-129 before -128 before 0),
// and among equal ones the node that is drawn last. A node counts at least as much as its parent, so a window that
// blocks touches never blocks its own buttons. A claimed touch that swallows is offered to nobody behind.
struct TouchHandler {
    std::function<bool(const Touch&)> began;  // true claims the touch: the others below then get its course
    std::function<void(const Touch&)> moved, ended, cancelled;
    bool swallow = true;
    bool everywhere = false;  // also touches that miss the node
    // Asked at each move of a touch that this node or one below it has claimed. True takes it for this node alone: the
    // others get `cancelled`, and this one `began` unless it had it. So lists take the finger from buttons.
    std::function<bool(const Touch&)> steals;
};

// While one stands, nodes that are removed stay alive: callbacks may take anything out of the tree, themselves too.
class NodeGuard {
public:
    NodeGuard();
    ~NodeGuard();
    NodeGuard(const NodeGuard&) = delete;
};

class Node : public std::enable_shared_from_this<Node> {
public:
    Node() = default;
    Node(const Node&) = delete;
    virtual ~Node();

    std::string name;  // the member name by which code and tours find it
    int tag = 0;       // free for the owner, usually a row or slot number from 1

    Vec2 position, scale{1, 1};
    double rotation = 0;  // degrees, clockwise
    Vec2 anchor;          // the point that stands at `position`, as a fraction of `size`: {0, 0} is the lower left
    Size size;
    int z = 0;  // children are drawn by rising z, equal ones in the order they were added

    bool visible = true;  // a hidden subtree isn't drawn and takes no touches; its actions go on
    double opacity = 1;   // opacity, tint and grey hold for the whole subtree
    Colour tint = WHITE;
    bool grey = false;
    Blend blend = Blend::Normal;
    bool fleeting = false;  // it passes by, as a toast does: the check of pictures leaves the subtree alone

    // ---- Family
    template <class T>
    std::shared_ptr<T> add(std::shared_ptr<T> child, int z = 0) {
        attach(child, z);
        return child;
    }
    // Takes the node out of its parent and ends its actions and timers. Its handlers stay, so it can be added again.
    void remove();
    void removeChildren();
    Node* parent() const { return parentNode; }
    const std::vector<NodePtr>& children() const;  // in the order they are drawn
    // The first node below this one with that name, at any depth. A missing one, or one of another kind, is reported
    // and gives a detached stand-in, so callers never test.
    template <class T = Node>
    std::shared_ptr<T> child(const std::string& name) const {
        auto found = std::dynamic_pointer_cast<T>(find(name));
        if (found) return found;
        reportMissing(name);
        return makeStandIn<T>();
    }
    NodePtr find(const std::string& name) const;  // none if there is none
    NodePtr childWithTag(int tag) const;          // direct children only; none if there is none
    bool onScreen() const { return entered; }     // part of the running scene

    // Called when the node joins or leaves the running scene; parents enter first and leave last.
    std::vector<std::function<void()>> onEnter, onExit;

    // ---- Places
    Transform toParent() const;
    Transform toScene() const;
    Vec2 toLocal(Vec2 scenePoint) const { return toScene().inverse().apply(scenePoint); }
    Rect boundsInScene() const;  // the upright box around `size`

    // ---- Time. Actions and timers run in the order they were started, parents before children. They wait while the
    // node isn't part of the running scene.
    void run(const std::shared_ptr<Action>& action, int tag = 0);  // a copy of it, so that nodes can share one
    void stopActions();
    void stopActions(int tag);
    bool running(int tag) const;
    bool acting() const;                                        // any action runs
    TimerId after(double seconds, std::function<void()> call);  // 0 s: in the next frame
    TimerId every(double seconds, std::function<void()> call);  // at most once a frame
    void cancel(TimerId timer);
    std::function<void(double seconds)> onFrame;

    // A subtree's clock. `pace` speeds it up or, at 0, stops it. With `ownClock` the frames pass it by and its owner
    // calls `advance`, as a fight does with its figures.
    double pace = 1;
    bool ownClock = false;
    void advance(double seconds);

    // ---- Touches
    int priority = 0;
    void onTouch(TouchHandler handler) { touch = std::make_shared<TouchHandler>(std::move(handler)); }
    // Takes every touch that reaches it, so that nothing behind it reacts: windows and dialogs.
    void blockTouches(int priority = MENU_PRIORITY);
    std::shared_ptr<TouchHandler> touch;
    // Whether a touch there is on this node; shaped nodes override it.
    virtual bool hit(Vec2 local) const { return Rect{0, 0, size.w, size.h}.contains(local); }

    // Whether children show at that place. Clips say no outside their shape, and touches don't pass there either.
    virtual bool showsAt(Vec2 local) const { return (void)local, true; }

    // ---- Drawing. A headless game never calls these two.
    virtual void draw(Painter&) {}    // this node alone, in its own points
    virtual void drawTree(Painter&);  // this node and its children; clips, masks and targets override it

    // The text that a person reads on this node, if any; tours and tests look for it.
    virtual std::string words() const { return {}; }

protected:
    virtual void tick(double seconds) { (void)seconds; }  // what a kind of node does each frame by itself

private:
    friend class Director;
    void attach(const NodePtr& child, int z);
    void enter();
    void leave();
    void step(double seconds);
    void endClockwork();
    void reportMissing(const std::string& name) const;
    std::vector<Node*> currentChildren() const;

    struct Clockwork;  // actions and timers; absent while there are none
    Clockwork& clock();
    std::shared_ptr<Clockwork> clockwork;
    Node* parentNode = nullptr;
    mutable std::vector<NodePtr> childNodes;
    uint64_t arrival = 0;  // when it joined its parent, counted over all nodes
    bool entered = false;
};

template <class T, class... Args>
std::shared_ptr<T> make(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

// A node at a place, for building trees in code: `at(make<Label>("…"), {10, 20})`.
template <class T>
std::shared_ptr<T> at(std::shared_ptr<T> node, Vec2 position, Vec2 anchor = {.5, .5}) {
    node->position = position;
    node->anchor = anchor;
    return node;
}
