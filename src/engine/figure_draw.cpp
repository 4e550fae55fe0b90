// Draws figures. Each part of a figure is rendered once into the atlas and then only turned and moved.
#include <regex>

#include "engine/figure_parts.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/silhouette.h"

namespace {

// Returns the drawing with all colours changed to white, for figures that are shown as silhouettes.
std::string inWhite(const std::string& svg) {
    static const std::regex COLOURED("( fill| stroke| stop-color)=(['\"])(?!none)[^'\"]*['\"]");
    return "<g fill='#ffffff'>" + std::regex_replace(svg, COLOURED, "$1=$2#ffffff$2") + "</g>";
}

// Calls `draw` with each part of the figure and the part's box, in the part's own points.
template <class Draw>
void drawParts(Painter& painter, const FigureLook& look, const Pose& pose, bool white, Draw draw) {
    const Paint paint = painter.now;
    const double scale = painter.pixelsPerPoint(look.size);
    const JointPlaces places = placeJoints(pose, look);
    painter.now.tint.a = uint8_t(paint.tint.a * std::clamp(pose[size_t(Turn::Alpha)], 0., 1.));
    for (size_t joint = 0; joint < JOINTS; ++joint) {
        const PartDrawing& part = look.parts[joint];
        if (part.shapes.empty()) continue;
        const Rect& box = part.box;
        painter.now.transform = places[joint].within(paint.transform);
        const Region region = drawingRegion(
            white ? part.name + ":white" : part.name, [&] { return white ? inWhite(part.svg) : part.svg; },
            {box.w, box.h}, scale, paint.grey && !white);
        draw(region, Rect{box.x, -box.y - box.h, box.w, box.h});
    }
    painter.now = paint;
}

}  // namespace

void drawPuppet(Painter& painter, const FigureLook& look, const Pose& pose) {
    drawParts(painter, look, pose, false, [&](const Region& part, Rect box) { painter.picture(part, box); });
}

void Silhouette::draw(Painter& painter) {
    const Figure& shown = *figure;
    const FigureLook* look = shown.data ? figureLook(shown.data->name) : nullptr;
    const FigureMotion* motion = look ? shown.data->parts->motion(shown.playing()) : nullptr;
    if (!motion) return;
    const double seconds = motion->animation.seconds, now = shown.elapsed();
    const Pose pose = creaturePose(*look, motion->pose(now), seconds, now / seconds);
    drawParts(painter, *look, pose, true, [&](const Region& part, Rect box) {
        if (rim == 0) return painter.picture(part, box, false, false, colour);
        for (Vec2 aside : {Vec2{-rim, 0}, Vec2{rim, 0}, Vec2{0, -rim}, Vec2{0, rim}})
            painter.picture(part, {box.x + aside.x, box.y + aside.y, box.w, box.h}, false, false, colour);
    });
}
