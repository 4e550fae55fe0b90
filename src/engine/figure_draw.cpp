// Draws puppets: each part is rendered once into the atlas and then only turned and moved.
#include "engine/figure_parts.h"
#include "engine/painter.h"
#include "engine/pictures.h"

void drawPuppet(Painter& painter, const FigureLook& look, const Pose& pose) {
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
            part.name, [&] { return part.svg; }, {box.w, box.h}, scale, paint.grey);
        painter.picture(region, {box.x, -box.y - box.h, box.w, box.h});
    }
    painter.now = paint;
}
