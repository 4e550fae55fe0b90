#include "engine/figure.h"

#include <numbers>

#include "engine/fault.h"
#include "engine/figure_parts.h"

struct Figure::State {
    const FigureMotion* motion = nullptr;
    bool loop = false;
    bool ended = false;  // the animation has ended, and the figure holds its last pose
    double time = 0;
    size_t nextEvent = 0;
    uint64_t plays = 0;  // counts the calls of play(), which shows whether a handler has started another animation

    struct Queued {
        std::string animation;
        bool loop;
    };
    std::deque<Queued> queue;

    struct Carrier {
        std::string slot;
        NodePtr node;
    };
    std::vector<Carrier> carriers;

    void start(const FigureMotion* next, bool again) {
        motion = next;
        loop = again;
        time = 0;
        nextEvent = 0;
        ended = false;
        ++plays;
    }

    Pose pose(const FigureLook& look) const {
        if (!motion) return STANDING;
        const double seconds = motion->animation.seconds;
        return creaturePose(look, motion->pose(time), seconds, time / seconds);
    }

    // Called at the end of an animation. Starts the next animation of the queue, repeats this one, or holds its last
    // pose.
    void finish(const FigureData::Parts& parts) {
        const double over = time - motion->animation.seconds;
        if (!queue.empty()) {
            start(parts.motion(queue.front().animation), queue.front().loop);
            queue.pop_front();
        } else if (loop) {
            nextEvent = 0;
        } else {
            ended = true;
        }
        time = ended ? motion->animation.seconds : over;
    }
};

Figure::Figure(const std::string& name, const std::string& standIn)
    : data(figureData(name)), state(std::make_shared<State>()) {
    if (data) return;
    reportFault(name, "no such skeleton; " + standIn + " stands in");
    data = figureData(standIn);
}

void Figure::play(const std::string& animation, bool loop) {
    auto motion = data ? data->parts->motion(animation) : nullptr;
    if (!motion) return;
    state->queue.clear();
    state->start(motion, loop);
    placeCarriers();
}

void Figure::queue(const std::string& animation, bool loop) {
    if (!state->motion) return play(animation, loop);
    if (data->parts->motion(animation)) state->queue.push_back({animation, loop});
}

std::string Figure::playing() const { return state->motion ? state->motion->animation.name : ""; }

double Figure::elapsed() const { return state->time; }

Vec2 Figure::slot(const std::string& slot) const {
    auto path = data ? data->parts->slot(slot, state->motion) : nullptr;
    return path ? path->place(state->time) : Vec2{};
}

NodePtr Figure::slotNode(const std::string& slot) {
    for (auto& carrier : state->carriers)
        if (carrier.slot == slot) return carrier.node;
    auto node = add(std::make_shared<Node>());
    state->carriers.push_back({slot, node});
    placeCarriers();
    return node;
}

void Figure::placeCarriers() {
    for (auto& carrier : state->carriers) {
        const auto joint = skinJoint(carrier.slot);
        const FigureLook* look = joint && data ? figureLook(data->name) : nullptr;
        if (!look) {
            carrier.node->position = slot(carrier.slot);
            continue;
        }
        const Transform place = placeJoints(state->pose(*look), *look)[size_t(*joint)];
        carrier.node->position = {place.tx, place.ty};
        carrier.node->rotation = std::atan2(place.c, place.d) * 180 / std::numbers::pi;
    }
}

void Figure::draw(Painter& painter) {
    if (!data || !state->motion) return;
    const FigureAnimation& animation = state->motion->animation;
    const FigureLook* look = figureLook(data->name);
    if (!look) return drawEffect(painter, data->name, animation.name, state->time);
    // Draws flames around a figure that has transformed during a fight. Its animations then begin with "TRANS_".
    if (animation.name.starts_with("TRANS_")) drawEffect(painter, "FxRed", "Power_BACK", state->time);
    drawPuppet(painter, *look, state->pose(*look));
}

// Advances the animation and calls the handlers of its events. Stops when a handler starts another animation.
void Figure::tick(double seconds) {
    const auto now = state;
    if (!now->motion || seconds <= 0) return;
    now->time += seconds;
    while (true) {
        const FigureAnimation& animation = now->motion->animation;
        while (now->nextEvent < animation.events.size() && animation.events[now->nextEvent].at <= now->time) {
            const FigureEvent& event = animation.events[now->nextEvent++];
            if (onEvent && !goesOnAfter([&, call = onEvent] { call(event); })) return;
        }
        if (now->ended || now->time < animation.seconds) break;
        now->finish(*data->parts);
        if (onEnd && !goesOnAfter([&, call = onEnd] { call(animation.name); })) return;
    }
    placeCarriers();
}

// Calls a handler. Returns false if the handler has started another animation.
bool Figure::goesOnAfter(const std::function<void()>& call) {
    const auto now = state;
    const uint64_t play = now->plays;
    call();
    return now->plays == play;
}
