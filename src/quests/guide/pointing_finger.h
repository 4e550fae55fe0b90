// The finger of the guide and of the older lessons, as it is drawn: a hand that glides to a button, and a frame of
// light around that.
#pragma once

#include "ui/view.h"

constexpr int Z_GUIDE = 400;

// It stands directly in a scene. It shows, and takes touches, only while its button is enabled and nothing lies over
// it: so it waits for screens and answers, and never locks the player in.
class PointingFinger : public View {
public:
    virtual std::shared_ptr<Button> button() const = 0;  // none while it doesn't show
    bool hit(Vec2) const override { return true; }

protected:
    PointingFinger(bool darkens, std::optional<Vec2> glidesFrom);

    // The button whose middle is at that place of the scene, if a touch there would press it.
    std::shared_ptr<Button> buttonAt(Vec2 middle) const;
    bool isShutAt(Vec2 middle) const;  // there is one, but it can't be pressed
    // A touch while it shows. True keeps it from everything else.
    virtual bool touched(Button& pointed, bool onButton) = 0;
    // Each frame; `pointed` is null while it doesn't show.
    virtual void followed(Button* pointed, double shownFor) = 0;

    const NodePtr pointer = child("pointer");  // all that shows
    Vec2 aim;                                  // the button's middle, in the finger's own points

private:
    class Spotlight;
    void follow(double seconds);
    bool stands(Rect box, double seconds);

    const NodePtr hand = child("tip");
    const std::shared_ptr<Spotlight> spotlight;
    const std::optional<Vec2> glidesFrom;
    double shownFor = 0;  // with the time in which its window opens
    Rect lastBox;         // of the button, in the frame before
    double waited = 0;    // since it last came
    bool rested = false;
};

// Of whichever finger there is: where a player would tap.
std::shared_ptr<Button> fingeredButton();
