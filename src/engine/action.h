// Actions change a node over time: `node->run(sequence({moveBy(.3, {0, 40}), removeSelf()}))`.
#pragma once

#include "engine/node.h"

enum class Ease { Linear, In, Out, InOut, BackIn, BackOut, BounceOut, ElasticOut, SineIn, SineOut, SineInOut };

class Action {
public:
    virtual ~Action() = default;
    virtual void start(Node& node) { (void)node; }
    // Advances the action by `seconds`. Returns a negative number while the action runs. Once it has ended, returns the
    // seconds that it didn't need.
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
// Makes an action that calls `change` in each frame for `seconds`. `part` is the elapsed part of that time, from 0 to
// 1.
ActionPtr during(double seconds, std::function<void(Node& node, double part)> change);
ActionPtr show();
ActionPtr hide();
ActionPtr place(Vec2 at);
ActionPtr removeSelf();

ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr together(std::vector<ActionPtr> parts);
ActionPtr repeat(ActionPtr action, int times);
ActionPtr forever(ActionPtr action);
ActionPtr ease(Ease kind, ActionPtr action);  // changes an action's pace; each action of a sequence is eased by itself
double easePart(Ease kind, double part);

// True if the action that is running now has been stopped by a function that it called itself.
bool actionStopped();
