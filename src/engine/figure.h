// Jointed figures and effects with named animations, events and slots, from `assets/skeletons`.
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
    std::vector<FigureEvent> events;  // by time
};

// What fights know of a skeleton, whether anything is drawn or not.
class FigureData {
public:
    std::string name;
    const FigureAnimation* animation(const std::string& name) const;  // none if it has none
    std::vector<std::string> animations() const;                      // their names, in order
    const FigureEvent* event(const std::string& animation, const std::string& event) const;
    bool hasSlot(const std::string& slot) const;
    // Where a slot is at a moment of an animation, in the figure's own points: x forward, y up.
    Vec2 slot(const std::string& slot, const std::string& animation, double seconds) const;

    struct Parts;
    std::shared_ptr<const Parts> parts;
};

// "Card201" or "Card201.json". None if there is no such skeleton; nothing is reported.
const FigureData* figureData(const std::string& name);

// Head and shoulders of a puppet as SVG shapes in a box of 100 × 100.
std::string figurePortrait(const std::string& name);
// The whole puppet at a part (0 to 1) of an animation, 200 high with its feet at 0,0.
std::string figureFrame(const std::string& name, const std::string& animation, double part);

class Figure : public Node {
public:
    // A missing skeleton is reported and shows `standIn`.
    explicit Figure(const std::string& name = "Card001", const std::string& standIn = "Card001");

    const FigureData* data = nullptr;
    void play(const std::string& animation, bool loop = false);   // an unknown name leaves the current one
    void queue(const std::string& animation, bool loop = false);  // after the one that plays now
    std::string playing() const;
    double elapsed() const;  // seconds since the current animation began
    Vec2 slot(const std::string& slot) const;
    std::shared_ptr<Node> slotNode(const std::string& slot);  // moves with the slot and may carry nodes

    std::function<void(const FigureEvent&)> onEvent;
    std::function<void(const std::string& animation)> onEnd;  // each time an animation has played through
    void draw(Painter&) override;

protected:
    void tick(double) override;

private:
    void placeCarriers();
    bool goesOnAfter(const std::function<void()>& call);
    struct State;
    std::shared_ptr<State> state;
};
