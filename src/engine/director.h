// The running scene, the frames, and the way of touches and keys into it.
#pragma once

#include "engine/node.h"

class Button;

class Director {
public:
    static constexpr Size DESIGN{320, 480};

    // Puts a scene in the place of the running one at the end of the frame. The old one leaves first.
    void run(NodePtr scene);
    NodePtr scene() const;    // the one that runs or is about to
    NodePtr overlay() const;  // stands above every scene and outlives them

    // One frame: what waited for it, then timers, actions and node frames. Draws nothing.
    void frame(double seconds);
    // Draws the scene into the window, or into the picture that `capture` reads.
    void draw(Painter& painter);

    // Timers that belong to no node.
    TimerId after(double seconds, std::function<void()> call);
    TimerId every(double seconds, std::function<void()> call);
    void cancel(TimerId timer);

    // ---- The device's frame in pixels. The design is stretched to it; the game undoes the stretch where it wants to.
    Size frameSize{640, 960};
    Vec2 viewScale() const { return {frameSize.w / DESIGN.w, frameSize.h / DESIGN.h}; }

    // ---- Touches, in design points; the window and tours call these.
    void touchBegan(int id, Vec2 at);
    void touchMoved(int id, Vec2 at);
    void touchEnded(int id, Vec2 at);
    void touchCancelled(int id);
    std::vector<NodePtr> holders(int id) const;   // who has claimed a touch that is under way
    bool isMeantFor(const Button& button) const;  // a touch that begins; else it ends a double click on something else
    bool touchesInVain(int id) const;             // as the second half of a double click does on what has just come up
    bool multiTouch = false;                      // off: fingers after the first are ignored

    std::function<void()> onBack;          // the return key of the device, Escape here
    std::function<void()> onHide, onShow;  // the game goes into the background and comes back

    double speed = 1;  // how fast the scenes' time runs against the frames'

private:
    struct State;
    State& state() const;
};

Director& director();
