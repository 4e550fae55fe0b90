// A puppet as one SVG drawing: for portraits, and wherever a picture of a figure stands still.
#include "engine/figure_parts.h"

namespace {

std::string matrix(const Transform& t) {
    char text[160];  // SVG counts y downward
    std::snprintf(text, sizeof text, "<g transform=\"matrix(%.4f %.4f %.4f %.4f %.3f %.3f)\">", t.a, -t.b, -t.c, t.d, t.tx, -t.ty);
    return text;
}

}  // namespace

std::string figureShapes(const FigureLook& look, const Pose& pose) {
    const JointPlaces places = placeJoints(pose, look);
    std::string shapes;
    for (size_t joint = 0; joint < JOINTS; ++joint)
        if (!look.parts[joint].shapes.empty()) shapes += matrix(places[joint]) + look.parts[joint].shapes + "</g>";
    return shapes;
}
