// The finger of the guide and of the town's lessons: a hand that glides to a button, and a bright frame around the
// button.
#pragma once

#include "ui/view.h"

constexpr int Z_GUIDE = 400;

// The finger is a child of the scene. It is shown, and takes touches, only while its button is enabled and not covered.
// So it waits for screens and answers, and never blocks the player.
class PointingFinger : public View {
public:
    // The button that the finger points at; null while the finger is hidden.
    virtual std::shared_ptr<Button> button() const = 0;
    bool hit(Vec2) const override { return true; }

protected:
    PointingFinger(bool darkens, std::optional<Vec2> glidesFrom);

    // True if a touch on the button's middle would reach it, even if the button is disabled. False if it is hidden or
    // covered, or if its list has scrolled it out of sight. Another button may then stand at the same place.
    bool reaches(const std::shared_ptr<Button>& button) const;
    // Called for a touch while the finger is shown. Returning true keeps the touch from all other nodes.
    virtual bool touched(Button& pointed, bool onButton) = 0;
    // Called in each frame with the button that the finger points at, or with null while the finger is hidden.
    virtual void followed(Button* pointed, double shownFor) = 0;

    const NodePtr pointer = child("pointer");  // holds all pictures of the finger
    Vec2 aim;                                  // middle of the button in the finger's own coordinates

private:
    class Spotlight;
    void follow(double seconds);
    bool stands(Rect box, double seconds);

    const NodePtr hand = child("tip");
    const std::shared_ptr<Spotlight> spotlight;
    const std::optional<Vec2> glidesFrom;
    double shownFor = 0;  // seconds since the button appeared, including the time in which its window opens
    Rect lastBox;         // box of the button in the frame before
    double waited = 0;    // seconds since the button last appeared
    bool rested = false;
};

// Returns the button that the guide or a lesson wants the player to tap; null if no finger points at one.
std::shared_ptr<Button> fingeredButton();
