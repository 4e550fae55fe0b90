// Timed changes of a node: `node->run(sequence({moveBy(.3, {0, 40}), removeSelf()}))`.
#pragma once

#include "engine/node.h"

class Action {
public:
    virtual ~Action() = default;
    virtual void start(Node& node) { (void)node; }
    // `part` runs from 0 to 1 over `seconds`; an instant action (0 s) gets 1 once.
    virtual void apply(Node& node, double part) = 0;
    virtual std::shared_ptr<Action> copy() const = 0;
    double seconds = 0;  // infinity for one that never ends by itself
};
using ActionPtr = std::shared_ptr<Action>;

enum class Ease { Linear, In, Out, InOut, BackIn, BackOut, BounceOut, ElasticOut, SineIn, SineOut, SineInOut };

ActionPtr moveTo(double seconds, Vec2 to);
ActionPtr moveBy(double seconds, Vec2 by);
ActionPtr bezierTo(double seconds, Vec2 control1, Vec2 control2, Vec2 to);
ActionPtr jumpBy(double seconds, Vec2 by, double height, int jumps = 1);
ActionPtr scaleTo(double seconds, double to);
ActionPtr scaleTo(double seconds, Vec2 to);
ActionPtr rotateTo(double seconds, double degrees);
ActionPtr rotateBy(double seconds, double degrees);
ActionPtr fadeTo(double seconds, double opacity);
ActionPtr tintTo(double seconds, Colour to);
ActionPtr blink(double seconds, int times);
ActionPtr delay(double seconds);
ActionPtr call(std::function<void()> function);
ActionPtr show();
ActionPtr hide();
ActionPtr place(Vec2 at);
ActionPtr removeSelf();

ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr together(std::vector<ActionPtr> parts);
ActionPtr repeat(ActionPtr action, int times);
ActionPtr forever(ActionPtr action);
ActionPtr ease(Ease kind, ActionPtr action);
double easePart(Ease kind, double part);
