// Draws a figure as one SVG picture, for portraits and other still pictures.
#include "engine/fault.h"
#include "engine/figure_parts.h"

namespace {

std::string matrix(const Transform& t) {
    char text[160];  // SVG counts y downward
    std::snprintf(text, sizeof text, "<g transform=\"matrix(%.4f %.4f %.4f %.4f %.3f %.3f)\">", t.a, -t.b, -t.c, t.d,
                  t.tx, -t.ty);
    return text;
}

}  // namespace

std::string figureShapes(const FigureLook& look, const Pose& pose, std::initializer_list<Joint> without) {
    const JointPlaces places = placeJoints(pose, look);
    std::string shapes;
    for (size_t joint = 0; joint < JOINTS; ++joint)
        if (!look.parts[joint].shapes.empty() && std::ranges::find(without, Joint(joint)) == without.end())
            shapes += matrix(places[joint]) + look.parts[joint].shapes + "</g>";
    return shapes;
}

std::string figurePortrait(const std::string& name) {
    const FigureLook* known = figureLook(name.substr(0, name.find(".json")));
    if (!known) known = figureLook("Card107");
    FigureLook look = *known;
    look.size = 1;
    const Pose pose = creaturePose(look, STANDING, 1.5, 0);
    const Vec2 neck = placeJoints(pose, look)[size_t(Joint::Head)].apply({});
    char opening[100];
    std::snprintf(opening, sizeof opening, "<g transform=\"translate(%.3f,%.3f)\">", 48 - neck.x, neck.y + 76);
    return opening +
           figureShapes(look, pose, {Joint::Weapon, Joint::Fore, Joint::FarHold, Joint::FarFore, Joint::FarArm}) +
           "</g>";
}

std::string figureFrame(const std::string& name, const std::string& animation, double part) {
    const FigureLook* look = figureLook(name);
    const FigureData* data = figureData(name);
    const FigureMotion* motion = data ? data->parts->motion(animation) : nullptr;
    if (!look || !motion) return reportFault(name, "no figure with the animation " + animation), "";
    const double seconds = motion->animation.seconds;
    return figureShapes(*look, creaturePose(*look, motion->pose(seconds * part), seconds, part));
}
