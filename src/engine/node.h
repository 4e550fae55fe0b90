// The scene graph: everything on the screen is a node, and each node belongs to its parent.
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
    int id = 0;       // the finger's number, from 0
    Vec2 at, from;    // the touch's present place and its first one, in the scene's points; Node::toLocal converts them
    double held = 0;  // seconds since the touch began
};

constexpr int MENU_PRIORITY = -128;  // the priority of buttons, lists and windows that block touches

// How a node reacts to touches. Touches are offered to nodes in the order of their `priority`, the lowest number first
// (-129 before -128 before 0). Among equal priorities, the node that was drawn last comes first. A node has at least
// the priority of its parent, so a window that blocks touches never blocks its own buttons. Once a node with `swallow`
// has claimed a touch, the nodes after it don't get it.
struct TouchHandler {
    // Called when a touch begins on the node. Returning true claims the touch; `moved`, `ended` and `cancelled` are
    // then called, too.
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved, ended, cancelled;
    bool swallow = true;
    bool everywhere = false;  // the node also gets touches outside its area
    // Called each time a touch moves that this node or a node inside it has claimed. Returning true takes the touch for
    // this node alone: the other nodes get `cancelled`, and this node gets `began` if it hasn't had it yet. Lists use
    // this to start scrolling when a finger on a button moves.
    std::function<bool(const Touch&)> steals;
};

// Keeps removed nodes alive while a guard exists. So callbacks may remove any node, even the one that is calling them.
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

    std::string name;  // the name by which code finds the node, and so do tours, which are scripts that play the game
    int tag = 0;       // a number by which the code that created the node finds it, usually a row or slot from 1

    Vec2 position, scale{1, 1};
    double rotation = 0;  // the node's rotation in degrees, clockwise
    // The point of the node that is placed at `position`, as a fraction of `size`; {0, 0} is the lower left.
    Vec2 anchor;
    Size size;
    int z = 0;  // children with a higher `z` are drawn later; equal ones in the order in which they were added

    bool visible = true;  // a hidden node and its children aren't drawn and take no touches; their actions continue
    double opacity = 1;   // opacity, tint and grey also apply to all children
    Colour tint = WHITE;
    bool grey = false;
    Blend blend = Blend::Normal;
    // The node appears only briefly, as a toast does; the check of pictures skips it and its children.
    bool fleeting = false;

    // ---- Parents and children
    template <class T>
    std::shared_ptr<T> add(std::shared_ptr<T> child, int z = 0) {
        attach(child, z);
        return child;
    }
    // Removes the node from its parent and ends its actions and timers. Its handlers stay, so the node can be added
    // again.
    void remove();
    void removeChildren();
    Node* parent() const { return parentNode; }
    const std::vector<NodePtr>& children() const;  // the node's children in the order in which they are drawn
    // Returns the first node of this name inside this one, at any depth. If there is none, or it has another type, this
    // is reported and a detached stand-in is returned, so callers needn't check.
    template <class T = Node>
    std::shared_ptr<T> child(const std::string& name) const {
        auto found = std::dynamic_pointer_cast<T>(find(name));
        if (found) return found;
        reportMissing(name);
        return makeStandIn<T>();
    }
    NodePtr find(const std::string& name) const;  // finds a node inside this one by its name; null if there is none
    NodePtr childWithTag(int tag) const;          // finds a direct child by its tag; null if there is none
    bool onScreen() const { return entered; }     // true if the node is part of the running scene

    // Called when the node joins or leaves the running scene. Parents join before their children and leave after them.
    std::vector<std::function<void()>> onEnter, onExit;

    // ---- The node's place on the screen
    Transform toParent() const;
    Transform toScene() const;
    Vec2 toLocal(Vec2 scenePoint) const { return toScene().inverse().apply(scenePoint); }
    Rect boundsInScene() const;  // the box around the node, with sides parallel to the scene's

    // ---- Time
    // Actions and timers run in the order in which they were started, parents before children. They pause while the
    // node isn't part of the running scene.
    void run(const std::shared_ptr<Action>& action, int tag = 0);  // runs a copy, so several nodes can share an action
    void stopActions();
    void stopActions(int tag);
    bool running(int tag) const;
    bool acting() const;  // true if any action is running
    // Calls a function once, after some seconds; 0 means in the next frame.
    TimerId after(double seconds, std::function<void()> call);
    TimerId every(double seconds, std::function<void()> call);  // calls a function regularly, but at most once a frame
    void cancel(TimerId timer);
    std::function<void(double seconds)> onFrame;

    // The speed of time for this node and its children; 0 stops it. With `ownClock` frames skip the node, and its owner
    // calls `advance` instead, as a fight does for its figures.
    double pace = 1;
    bool ownClock = false;
    void advance(double seconds);

    // ---- The node's touches
    int priority = 0;
    void onTouch(TouchHandler handler) { touch = std::make_shared<TouchHandler>(std::move(handler)); }
    // Claims every touch that reaches this node, so that nothing behind it reacts. Windows and dialogs use this.
    void blockTouches(int priority = MENU_PRIORITY);
    std::shared_ptr<TouchHandler> touch;
    // True if a touch at this place is on the node. Nodes that aren't rectangular override it.
    virtual bool hit(Vec2 local) const { return Rect{0, 0, size.w, size.h}.contains(local); }

    // True if children are visible at this place. Clips return false outside their shape, and touches don't reach their
    // children there.
    virtual bool showsAt(Vec2 local) const { return (void)local, true; }

    // ---- Drawing; a game without a screen never calls `draw` and `drawTree`
    virtual void draw(Painter&) {}    // draws this node without its children, in its own points
    virtual void drawTree(Painter&);  // draws this node and its children; clips and masks override it

    // The text that is visible on this node, if any. Tests search for it, and so do tours, which are scripts that play
    // the game.
    virtual std::string words() const { return {}; }

protected:
    virtual void tick(double seconds) { (void)seconds; }  // work that a type of node does in each frame

private:
    friend class Director;
    void attach(const NodePtr& child, int z);
    void enter();
    void leave();
    void step(double seconds);
    void endClockwork();
    void reportMissing(const std::string& name) const;
    std::vector<Node*> currentChildren() const;

    struct Clockwork;  // holds the actions and timers; null while there are none
    Clockwork& clock();
    std::shared_ptr<Clockwork> clockwork;
    Node* parentNode = nullptr;
    mutable std::vector<NodePtr> childNodes;
    uint64_t arrival = 0;  // the order in which nodes joined their parents, counted over all nodes
    bool entered = false;
};

template <class T, class... Args>
std::shared_ptr<T> make(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

// Sets a node's place and returns the node, for building trees in code: `at(make<Label>("…"), {10, 20})`.
template <class T>
std::shared_ptr<T> at(std::shared_ptr<T> node, Vec2 position, Vec2 anchor = {.5, .5}) {
    node->position = position;
    node->anchor = anchor;
    return node;
}
