#include "quests/guide/pointing_finger.h"

#include "engine/action.h"
#include "engine/director.h"
#include "engine/painter.h"
#include "runtime/screen_adapt.h"

namespace {

// Finds the frontmost node that would take a touch at that position for itself.
void findFrontmost(const NodePtr& node, Vec2 at, const Node& except, NodePtr& found) {
    if (!node->visible || node.get() == &except) return;
    const Vec2 local = node->toLocal(at);
    if (node->touch && node->touch->swallow && (node->touch->everywhere || node->hit(local))) found = node;
    if (!node->showsAt(local)) return;
    for (auto& child : node->children()) findFrontmost(child, at, except, found);
}

}  // namespace

// Darkens the screen except for a box, and draws a frame around the box.
class PointingFinger::Spotlight : public Node {
public:
    Rect box;
    bool darkens = true;

    void draw(Painter& painter) override {
        constexpr double FAR = 1000, FRAME = 1.5;
        if (darkens) around(painter, FAR, {20, 14, 10, 64});
        around(painter, FRAME, colourOf("sun"));
    }

private:
    void around(Painter& painter, double width, Colour colour) const {
        painter.fill(Rect{box.x - width, box.y - width, box.w + 2 * width, width}, colour);
        painter.fill(Rect{box.x - width, box.y + box.h, box.w + 2 * width, width}, colour);
        painter.fill(Rect{box.x - width, box.y, width, box.h}, colour);
        painter.fill(Rect{box.x + box.w, box.y, width, box.h}, colour);
    }
};

PointingFinger::PointingFinger(bool darkens, std::optional<Vec2> glidesFrom)
    : View("SMHelp01"), spotlight(pointer->add(make<Spotlight>(), -2)), glidesFrom(glidesFrom) {
    spotlight->darkens = darkens;
    pointer->visible = false;
    priority = MENU_PRIORITY - 1;
    onTouch({.began = [this](const Touch& touch) {
        auto pointed = button();
        const bool onButton = pointed && pointed->boundsInScene().contains(touch.at);
        // A touch can be the second half of a double click on something else. The button ignores such a touch, so the
        // finger doesn't count it either.
        if (onButton && !director().isMeantFor(*pointed)) return false;
        return pointed && touched(*pointed, onButton);
    }});
    onFrame = [this](double seconds) { follow(seconds); };
}

bool PointingFinger::reaches(const std::shared_ptr<Button>& button) const {
    if (!button || !onScreen()) return false;
    NodePtr front;
    findFrontmost(parent()->shared_from_this(), button->boundsInScene().centre(), *this, front);
    return front == button;
}

// True if the button has stopped moving, or has stood still before. A window grows while it opens, so its buttons move.
bool PointingFinger::stands(Rect box, double seconds) {
    constexpr double LONGEST_OPENING = .6;
    const Rect before = std::exchange(lastBox, box);
    if (box.w <= 0) return rested = false, waited = 0, false;
    waited += seconds;
    const double moved = (box.centre() - before.centre()).length() + std::abs(box.w - before.w);
    return rested = rested || moved < .01 || waited > LONGEST_OPENING;
}

void PointingFinger::follow(double seconds) {
    constexpr double GLIDE_SECONDS = 1, MARGIN = 2, RIGHT_EDGE = 280, LOWER_EDGE = 50;
    auto pointed = button();
    const Rect box = pointed ? getScreenBox(*pointed, *parent()) : Rect();
    if (pointed) shownFor += seconds;
    if (!stands(box, seconds)) pointed = nullptr;
    pointer->visible = bool(pointed);
    touch->everywhere = pointed && spotlight->darkens;  // while the screen is darkened, only the button can be touched
    if (pointed) {
        aim = box.centre();
        const Vec2 from = glidesFrom ? toLocal(*glidesFrom) : aim;
        spotlight->box = {box.x - MARGIN, box.y - MARGIN, box.w + 2 * MARGIN, box.h + 2 * MARGIN};
        hand->position = from + (aim - from) * easePart(Ease::Out, std::min(shownFor / GLIDE_SECONDS, 1.));
        // The hand is drawn on the side of the button that has more room.
        hand->scale = {aim.x > RIGHT_EDGE ? -1. : 1., aim.y < LOWER_EDGE ? -1. : 1.};
    }
    followed(pointed.get(), shownFor);
}

std::shared_ptr<Button> fingeredButton() {
    auto finger = findView<PointingFinger>();
    return finger ? finger->button() : nullptr;
}
