// How the leather puppets look: who wears what, and the drawing of each of his parts.
#pragma once

#include "engine/geometry.h"

// Joints in the order in which their parts are drawn. "Far" ones are on the side away from the viewer.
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

// SVG shapes with the joint at 0,0, and the room they take; y runs downward. Empty if the figure has no such part.
struct PartDrawing {
    std::string shapes;
    Rect box;
    std::string name, svg;  // the same as a picture of its own
};

// Where the joints are, in the figure's points (y upward): legs and waist against the hip, the rest against the waist.
struct Build {
    Vec2 hip{0, 74}, thigh{3, 0}, farThigh{-5, 1}, waist{0, 3}, neck{2, 48}, shoulder{-4, 39}, farShoulder{11, 40},
        back{-10, 42};
    double upperArm = 26, forearm = 24, upperLeg = 36;
};

struct FigureLook {
    std::string figure, who;
    std::string moves;  // "bird", "kite", "dragon", "sheep", "camp": how a creature's joints go with those of men
    double size = 1;
    bool twoHanded = false;
    double grip = 0;  // how far up the weapon the second hand holds it
    Build build;
    std::array<PartDrawing, JOINTS> parts;
};

// None for a figure that nobody described.
const FigureLook* figureLook(const std::string& figure);
