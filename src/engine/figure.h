// Animated figures and effects from `assets/skeletons`. Their animations have events, such as the moment of a hit. A
// slot is a named place on a figure that moves with it.
#pragma once

#include "engine/node.h"

struct FigureEvent {
    std::string name, text;
    double at = 0;
};

struct FigureAnimation {
    std::string name;
    double seconds = 0;
    bool loop = false;
    std::vector<FigureEvent> events;  // the animation's events, sorted by time
};

// The animations, events and slots of a skeleton. Fights use them even when nothing is drawn.
class FigureData {
public:
    std::string name;
    // Returns the animation with this name; null if there is none.
    const FigureAnimation* animation(const std::string& name) const;
    std::vector<std::string> animations() const;  // the names of all animations, sorted
    const FigureEvent* event(const std::string& animation, const std::string& event) const;
    bool hasSlot(const std::string& slot) const;
    // The position of a slot at a moment of an animation, in the figure's own points: x forward, y up.
    Vec2 slot(const std::string& slot, const std::string& animation, double seconds) const;

    struct Parts;
    std::shared_ptr<const Parts> parts;
};

// Returns the skeleton with a name such as "Card201" or "Card201.json"; null if there is none, which isn't reported.
const FigureData* figureData(const std::string& name);

// Returns the head and shoulders of a figure as SVG shapes in a box of 100 × 100.
std::string figurePortrait(const std::string& name);
// Returns the whole figure at a moment of an animation as SVG shapes. `part` runs from 0 to 1. The figure is 200 high,
// with its feet at 0,0.
std::string figureFrame(const std::string& name, const std::string& animation, double part);

class Figure : public Node {
public:
    // Shows the figure `name`. If there is no such skeleton, reports it and shows `standIn`.
    explicit Figure(const std::string& name = "Card001", const std::string& standIn = "Card001");

    const FigureData* data = nullptr;
    void play(const std::string& animation, bool loop = false);   // plays an animation; an unknown name changes nothing
    void queue(const std::string& animation, bool loop = false);  // plays an animation when the current one has ended
    std::string playing() const;
    double elapsed() const;  // seconds since the current animation began
    Vec2 slot(const std::string& slot) const;
    std::shared_ptr<Node> slotNode(const std::string& slot);  // a node that follows the slot and may carry other nodes

    std::function<void(const FigureEvent&)> onEvent;
    std::function<void(const std::string& animation)> onEnd;  // called each time an animation has played to its end
    void draw(Painter&) override;

protected:
    void tick(double) override;

private:
    void placeCarriers();
    bool goesOnAfter(const std::function<void()>& call);
    struct State;
    std::shared_ptr<State> state;
};
