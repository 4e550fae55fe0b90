// Timed changes of a node: `node->run(sequence({moveBy(.3, {0, 40}), removeSelf()}))`.
#pragma once

#include "engine/node.h"

enum class Ease { Linear, In, Out, InOut, BackIn, BackOut, BounceOut, ElasticOut, SineIn, SineOut, SineInOut };

class Action {
public:
    virtual ~Action() = default;
    virtual void start(Node& node) { (void)node; }
    // Moves on by so many seconds. Gives what it left of them once it has ended, and a negative number until then.
    virtual double step(Node& node, double seconds) = 0;
    virtual std::shared_ptr<Action> copy() const = 0;
    virtual void ease(Ease kind) { (void)kind; }
};
using ActionPtr = std::shared_ptr<Action>;

ActionPtr moveTo(double seconds, Vec2 to);
ActionPtr moveBy(double seconds, Vec2 by);
ActionPtr bezierTo(double seconds, Vec2 control1, Vec2 control2, Vec2 to);
ActionPtr jumpBy(double seconds, Vec2 by, double height, int jumps = 1);
ActionPtr scaleTo(double seconds, double to);
ActionPtr scaleTo(double seconds, Vec2 to);
ActionPtr rotateBy(double seconds, double degrees);
ActionPtr fadeTo(double seconds, double opacity);
ActionPtr delay(double seconds);
ActionPtr call(std::function<void()> function);
// Any change of one's own; `part` runs from 0 to 1.
ActionPtr during(double seconds, std::function<void(Node& node, double part)> change);
ActionPtr show();
ActionPtr hide();
ActionPtr place(Vec2 at);
ActionPtr removeSelf();

ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr together(std::vector<ActionPtr> parts);
ActionPtr repeat(ActionPtr action, int times);
ActionPtr forever(ActionPtr action);
ActionPtr ease(Ease kind, ActionPtr action);  // of several steps or parts, each is eased by itself
double easePart(Ease kind, double part);

// Whether the action that moves right now was stopped by something that it called.
bool actionStopped();
