// How figures look: their parts, and the drawing of each part.
#pragma once

#include "engine/geometry.h"

// Joints in the order in which their parts are drawn. Joints named "Far" are on the side away from the viewer.
enum class Joint {
    Back,
    FarArm,
    FarFore,
    FarHold,
    FarLeg,
    FarShin,
    Leg,
    Shin,
    Skirt,
    Body,
    Hair,
    Head,
    Weapon,
    Arm,
    Fore,
    Count
};
inline constexpr size_t JOINTS = size_t(Joint::Count);

// The drawing of one part: SVG shapes with the joint at 0,0, and their box; y points downwards. Empty if the figure has
// no such part.
struct PartDrawing {
    std::string shapes;
    Rect box;
    std::string name, svg;  // the name and the SVG text of the shapes as a picture of their own
};

// The places of the joints in the figure's points; y points upwards. Legs and waist are measured from the hip, all
// others from the waist.
struct Build {
    Vec2 hip{0, 74}, thigh{3, 0}, farThigh{-5, 1}, waist{0, 3}, neck{2, 48}, shoulder{-4, 39}, farShoulder{11, 40},
        back{-10, 42};
    double upperArm = 26, forearm = 24, upperLeg = 36;
};

struct FigureLook {
    std::string figure, who;
    // "bird", "kite", "dragon", "sheep" or "camp": how this creature uses the animations of human figures.
    std::string moves;
    double size = 1;
    bool twoHanded = false;
    double grip = 0;  // the distance from the first hand to the second one on the weapon
    Build build;
    std::array<PartDrawing, JOINTS> parts;
};

// Returns the look of a figure; null if looks.xml doesn't list it.
const FigureLook* figureLook(const std::string& figure);
