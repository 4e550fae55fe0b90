// Draws through SDL's renderer.
#include "engine/painter.h"

Paint Painter::enter(const Node& node) {
    Paint outer = now;
    now.transform = node.toParent().within(now.transform);
    now.tint = {uint8_t(now.tint.r * node.tint.r / 255), uint8_t(now.tint.g * node.tint.g / 255),
                uint8_t(now.tint.b * node.tint.b / 255),
                uint8_t(now.tint.a * node.tint.a / 255 * std::clamp(node.opacity, 0.0, 1.0))};
    now.grey = now.grey || node.grey;
    now.blend = node.blend;
    return outer;
}
