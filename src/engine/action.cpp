// The actions that change a node over time, and those that combine other actions.
#include "engine/action.h"

double easePart(Ease kind, double p) {
    constexpr double BACK = 1.70158;
    switch (kind) {
        case Ease::Linear:
            return p;
        case Ease::In:
            return p * p;
        case Ease::Out:
            return p * (2 - p);
        case Ease::InOut:
            return p < .5 ? 2 * p * p : 1 - 2 * (1 - p) * (1 - p);
        case Ease::BackIn:
            return p * p * ((BACK + 1) * p - BACK);
        case Ease::BackOut:
            return 1 + (p - 1) * (p - 1) * ((BACK + 1) * (p - 1) + BACK);
        case Ease::BounceOut: {
            constexpr double K = 7.5625, W = 2.75;
            if (p < 1 / W) return K * p * p;
            if (p < 2 / W) return p -= 1.5 / W, K * p * p + .75;
            if (p < 2.5 / W) return p -= 2.25 / W, K * p * p + .9375;
            return p -= 2.625 / W, K * p * p + .984375;
        }
        case Ease::ElasticOut:
            return p <= 0 || p >= 1 ? p : 1 + std::pow(2, -10 * p) * std::sin((p - .075) * 2 * M_PI / .3);
        case Ease::SineIn:
            return 1 - std::cos(p * M_PI / 2);
        case Ease::SineOut:
            return std::sin(p * M_PI / 2);
        case Ease::SineInOut:
            return (1 - std::cos(p * M_PI)) / 2;
    }
    return p;
}

namespace {
// An action that changes a node over a fixed time. `Begin` runs when the action starts. It looks at the node and
// returns the function that sets the node for each part of the time.
class Tween : public Action {
public:
    using Change = std::function<void(Node&, double part)>;
    using Begin = std::function<Change(Node&)>;
    Tween(double seconds, Begin begin) : seconds(seconds), begin(std::move(begin)) {}

    void start(Node& node) override {
        elapsed = 0;
        change = begin(node);
    }
    double step(Node& node, double passed) override {
        elapsed += passed;
        bool over = elapsed >= seconds;
        change(node, over ? 1 : easePart(kind, elapsed / seconds));
        return over ? elapsed - seconds : -1;
    }
    ActionPtr copy() const override { return std::make_shared<Tween>(*this); }
    void ease(Ease of) override { kind = of; }

private:
    double seconds, elapsed = 0;
    Begin begin;
    Change change;
    Ease kind = Ease::Linear;
};

ActionPtr tween(double seconds, Tween::Begin begin) { return std::make_shared<Tween>(seconds, std::move(begin)); }

ActionPtr instant(std::function<void(Node&)> change) {
    return tween(0, [=](Node&) { return [=](Node& node, double) { change(node); }; });
}

double between(double from, double to, double part) { return from + (to - from) * part; }
Vec2 between(Vec2 from, Vec2 to, double part) { return from + (to - from) * part; }

// Changes one member of the node evenly from its present value to `to`.
template <class T>
ActionPtr leadTo(double seconds, T Node::*member, T to) {
    return tween(seconds, [=](Node& node) {
        return [=, from = node.*member](Node& node, double part) { node.*member = between(from, to, part); };
    });
}

// Adds each step of the movement to the node's position, so that several movements may run at once.
ActionPtr moveAlong(double seconds, std::function<Vec2(double part)> way) {
    return tween(seconds, [=](Node&) {
        return [=, done = Vec2{}](Node& node, double part) mutable {
            Vec2 at = way(part);
            node.position += at - done;
            done = at;
        };
    });
}

std::vector<ActionPtr> copies(const std::vector<ActionPtr>& actions) {
    std::vector<ActionPtr> result;
    for (auto& action : actions) result.push_back(action->copy());
    return result;
}

class Sequence : public Action {
public:
    explicit Sequence(std::vector<ActionPtr> steps) : steps(std::move(steps)) {}

    void start(Node& node) override {
        at = 0;
        if (!steps.empty()) steps[0]->start(node);
    }
    double step(Node& node, double seconds) override {
        while (at < steps.size()) {
            seconds = steps[at]->step(node, seconds);
            if (seconds < 0 || actionStopped()) return -1;
            if (++at < steps.size()) steps[at]->start(node);
        }
        return seconds;
    }
    ActionPtr copy() const override { return std::make_shared<Sequence>(copies(steps)); }
    void ease(Ease kind) override {
        for (auto& step : steps) step->ease(kind);
    }

private:
    std::vector<ActionPtr> steps;
    size_t at = 0;
};

class Together : public Action {
public:
    explicit Together(std::vector<ActionPtr> parts) : parts(std::move(parts)) {}

    void start(Node& node) override {
        ended.assign(parts.size(), false);
        for (auto& part : parts) part->start(node);
    }
    double step(Node& node, double seconds) override {
        double left = seconds;
        bool over = true;
        for (size_t i = 0; i < parts.size(); ++i) {
            if (ended[i]) continue;
            double rest = parts[i]->step(node, seconds);
            if (actionStopped()) return -1;
            ended[i] = rest >= 0;
            over = over && ended[i];
            left = std::min(left, rest);
        }
        return over ? left : -1;
    }
    ActionPtr copy() const override { return std::make_shared<Together>(copies(parts)); }
    void ease(Ease kind) override {
        for (auto& part : parts) part->ease(kind);
    }

private:
    std::vector<ActionPtr> parts;
    std::vector<bool> ended;
};

class Repeat : public Action {
public:
    Repeat(ActionPtr action, int times) : action(std::move(action)), times(times) {}

    void start(Node& node) override {
        done = 0;
        action->start(node);
    }
    double step(Node& node, double seconds) override {
        while (times < 0 || done < times) {
            double rest = action->step(node, seconds);
            if (rest < 0 || actionStopped()) return -1;
            bool stoodStill = rest >= seconds;
            seconds = rest;
            if (++done == times) break;
            action->start(node);
            if (times < 0 && stoodStill) return -1;  // an endless repetition of instant changes does one round a frame
        }
        return seconds;
    }
    ActionPtr copy() const override { return std::make_shared<Repeat>(action->copy(), times); }
    void ease(Ease kind) override { action->ease(kind); }

private:
    ActionPtr action;
    int times, done = 0;  // `times`: how often the action runs, negative for endlessly; `done`: the rounds so far
};
}  // namespace

ActionPtr moveTo(double seconds, Vec2 to) { return leadTo(seconds, &Node::position, to); }
ActionPtr moveBy(double seconds, Vec2 by) {
    return moveAlong(seconds, [=](double part) { return by * part; });
}
ActionPtr bezierTo(double seconds, Vec2 control1, Vec2 control2, Vec2 to) {
    return tween(seconds, [=](Node& node) {
        return [=, from = node.position](Node& node, double t) {
            double u = 1 - t;
            node.position =
                from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + to * (t * t * t);
        };
    });
}
ActionPtr jumpBy(double seconds, Vec2 by, double height, int jumps) {
    return moveAlong(seconds, [=](double part) {
        double hop = std::fmod(part * jumps, 1);
        return by * part + Vec2{0, height * 4 * hop * (1 - hop)};
    });
}
ActionPtr scaleTo(double seconds, double to) { return scaleTo(seconds, Vec2{to, to}); }
ActionPtr scaleTo(double seconds, Vec2 to) { return leadTo(seconds, &Node::scale, to); }
ActionPtr rotateBy(double seconds, double degrees) {
    return tween(seconds, [=](Node& node) {
        return [=, from = node.rotation](Node& node, double part) { node.rotation = from + degrees * part; };
    });
}
ActionPtr fadeTo(double seconds, double opacity) { return leadTo(seconds, &Node::opacity, opacity); }
ActionPtr delay(double seconds) {
    return during(seconds, [](Node&, double) {});
}
ActionPtr call(std::function<void()> function) {
    return instant([=](Node&) { function(); });
}
ActionPtr during(double seconds, std::function<void(Node&, double)> change) {
    return tween(seconds, [=](Node&) { return change; });
}
ActionPtr show() {
    return instant([](Node& node) { node.visible = true; });
}
ActionPtr hide() {
    return instant([](Node& node) { node.visible = false; });
}
ActionPtr place(Vec2 at) {
    return instant([=](Node& node) { node.position = at; });
}
ActionPtr removeSelf() {
    return instant([](Node& node) { node.remove(); });
}

ActionPtr sequence(std::vector<ActionPtr> steps) { return std::make_shared<Sequence>(std::move(steps)); }
ActionPtr together(std::vector<ActionPtr> parts) { return std::make_shared<Together>(std::move(parts)); }
ActionPtr repeat(ActionPtr action, int times) {
    return std::make_shared<Repeat>(std::move(action), std::max(times, 0));
}
ActionPtr forever(ActionPtr action) { return std::make_shared<Repeat>(std::move(action), -1); }
ActionPtr ease(Ease kind, ActionPtr action) {
    action->ease(kind);
    return action;
}
