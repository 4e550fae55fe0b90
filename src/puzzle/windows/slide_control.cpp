#include "puzzle/windows/slide_control.h"

namespace puzzle {

void handleSlippingControl(Node& layer, Button& left, Button& right, Node& thumb, double leftX, double range) {
    const auto moveTo = [=, held = thumb.weak_from_this()](double x) {
        if (const auto moved = held.lock()) moved->position.x = std::clamp(x, leftX, leftX + range);
    };
    moveTo(leftX);
    left.onTap = [=] { moveTo(leftX); };
    right.onTap = [=] { moveTo(leftX + range); };
    thumb.onTouch({.began = [](const Touch&) { return true; },
                   .moved = [=, &layer](const Touch& touch) { moveTo(layer.toLocal(touch.at).x); }});
}

}  // namespace puzzle
