// The director runs the current scene and its frames, and passes touches and keys to the scene.
#pragma once

#include "engine/node.h"

class Button;

class Director {
public:
    static constexpr Size DESIGN{320, 480};

    // Replaces the running scene at the end of the frame. The old scene leaves before the new one enters.
    void run(NodePtr scene);
    NodePtr scene() const;    // the running scene, or the next one if a change is waiting
    NodePtr overlay() const;  // a node that is drawn above every scene and stays when scenes change

    // Advances timers, actions and nodes by one frame. Draws nothing.
    void frame(double seconds);
    // Draws the scene into the window, or into the picture that `capture` reads.
    void draw(Painter& painter);

    // Timers that belong to no node.
    TimerId after(double seconds, std::function<void()> call);
    TimerId every(double seconds, std::function<void()> call);
    void cancel(TimerId timer);

    // The size of the device's screen in pixels. Scenes are designed for 320 × 480 points (`DESIGN`) and stretched to
    // fill the screen. Screens undo the stretch where necessary.
    Size frameSize{640, 960};
    Vec2 viewScale() const { return {frameSize.w / DESIGN.w, frameSize.h / DESIGN.h}; }

    // ---- Touches, in points of the 320 × 480 design. They come from the window, or from tours, which are scripts that
    // play the game
    void touchBegan(int id, Vec2 at);
    void touchMoved(int id, Vec2 at);
    void touchEnded(int id, Vec2 at);
    void touchCancelled(int id);
    std::vector<NodePtr> holders(int id) const;  // the nodes that hold a running touch
    bool isTouched() const;                      // true while a finger is on the screen or the mouse button is pressed
    // True if a tap on this button is meant for it (engine/tap_filter.h). The guide's finger asks this before it
    // presses the button itself.
    bool isMeantFor(const Button& button) const;
    // Tells the director that buttons have appeared or offer something else. If the player hasn't caused this, a tap is
    // still meant for what was there before, so only close buttons react for a moment. Views call this when a window
    // opens or closes. A screen must call it when it exchanges its offers by itself.
    void screenChanged();
    bool touchesInVain(int id) const;  // true if the touch has no effect because it was meant for something else
    bool multiTouch = false;           // if false, fingers after the first are ignored

    void back();                           // handles the device's return key, or Escape on a desktop
    std::function<void()> onBack;          // called by `back`
    std::function<void()> onHide, onShow;  // called when the game goes into the background and when it returns

    double speed = 1;  // the speed of the scenes' time; 1 is normal

private:
    struct State;
    State& state() const;
};

Director& director();
