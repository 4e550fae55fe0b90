#include "battle/view/stunt_strip.h"

#include "engine/action.h"
#include "engine/figure.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/pictures.h"

namespace {

constexpr double SLANT = 0.35;  // how far the strip's ends slant to the side for each point of height
// The part of a portrait with the eyes; a portrait is 100 wide and high, and y runs down.
constexpr Rect EYES{29, 38, 62, 28};
constexpr Size STRIP{150, 28};                              // size of the strip without its slanting end
constexpr double FACE = 62, FACE_AT = 2, NAME_AT = 112;     // positions of the eyes and of the name
constexpr double COMES = 0.1, STAYS = 0.65, LEAVES = 0.12;  // seconds in which the strip appears, stays and leaves

std::vector<Vec2> slanting(Rect rect) {
    const double low = rect.y * SLANT, high = (rect.y + rect.h) * SLANT;
    return {{rect.x + low, rect.y},
            {rect.x + rect.w + low, rect.y},
            {rect.x + rect.w + high, rect.y + rect.h},
            {rect.x + high, rect.y + rect.h}};
}

}  // namespace

Eyes::Eyes(const std::string& model, Size size) : model(model) { this->size = size; }

void Eyes::draw(Painter& painter) {
    constexpr Size PORTRAIT{100, 100};
    const double zoom = size.w / EYES.w, left = EYES.x - size.h / 2 * SLANT / zoom,
                 middle = EYES.y + EYES.h / 2;  // the height of the eyes in the portrait
    const Region region = drawingRegion(
        "eyes/" + model, [&] { return figurePortrait(model); }, PORTRAIT, painter.pixelsPerPoint(zoom));
    std::vector<Painter::Corner> corners;
    for (Vec2 at : slanting({0, 0, size.w, size.h}))
        corners.push_back(
            {at, {(left + at.x / zoom) / PORTRAIT.w, (middle + (size.h / 2 - at.y) / zoom) / PORTRAIT.h}});
    painter.triangles(region, {corners[0], corners[1], corners[2], corners[0], corners[2], corners[3]});
}

// Creates the strip. An enemy's strip is mirrored, except for the text.
StuntStrip::StuntStrip(const std::string& model, const std::string& stunt, bool friendly, double width)
    : side(friendly ? Colour{58, 118, 168, 255} : colourOf("red")) {
    const double facing = friendly ? 1 : -1;
    size = STRIP;
    scale.x = facing;
    add(at(make<Eyes>(model, Size{FACE, STRIP.h - 4}), {FACE_AT, 2}, {0, 0}));
    auto name = add(at(make<Label>(stunt, 15, colourOf("sun")), {NAME_AT, STRIP.h / 2}));
    name->box = {STRIP.w - FACE - FACE_AT - 8, STRIP.h};
    name->scale.x = facing;

    const double edge = friendly ? 0 : width;
    position.x = edge - facing * (STRIP.w + STRIP.h);
    auto shoot = [&](double seconds, double to) { return moveBy(seconds, {facing * to, 0}); };
    const double way = STRIP.w + STRIP.h;
    run(sequence(
        {ease(Ease::Out, shoot(COMES, way)), shoot(STAYS, 6), ease(Ease::In, shoot(LEAVES, -way - 6)), removeSelf()}));
}

void StuntStrip::draw(Painter& painter) {
    constexpr double BEYOND = 40;  // how far the strip extends beyond the edge of the view
    painter.fill(slanting({-BEYOND, 0, STRIP.w + BEYOND, STRIP.h}), {42, 35, 32, 236});
    painter.fill(slanting({-BEYOND, 0, FACE + FACE_AT + BEYOND, STRIP.h}), side);
    for (double y : {0., STRIP.h - 2}) painter.fill(slanting({-BEYOND, y, STRIP.w + BEYOND, 2}), colourOf("gold"));
}
