// The pose of a figure: the angles of its joints, and where they put its parts.
#pragma once

#include "engine/figure_look.h"

class Painter;

// The values that an animation's keys set. Angles are in degrees, measured against the whole figure, not against the
// neighbouring limb. Arms and legs have 0 when they hang straight down, all other parts when they stand upright.
// Positive angles turn forward.
enum class Turn {
    X,
    Y,     // X and Y move the whole figure
    Lean,  // turns the whole figure around its hip
    Body,
    Head,
    Arm,
    Fore,
    Weapon,  // the hand on the viewer's side, which holds the weapon
    FarArm,
    FarFore,
    FarHold,
    Grip,  // 1 if both hands hold the weapon
    Leg,
    Shin,
    FarLeg,
    FarShin,
    Wind,    // how far cape and hair are blown back
    Squash,  // the figure's height; 1 is the usual height
    Drop,    // 1 if the weapon has left the hand and lies on the ground
    Alpha,
    Count
};
inline constexpr size_t TURNS = size_t(Turn::Count);
std::optional<Turn> turnNamed(std::string_view name);

using Pose = std::array<double, TURNS>;
extern const Pose STANDING;  // the pose of a standing figure, for values that an animation's keys don't set

// An animated value of a drawn figure, such as an arm's angle. The value changes smoothly between the times that the
// keys set.
struct Track {
    struct Key {
        double at, value;
    };
    std::vector<Key> keys;
    double value(double seconds) const;
};

// Turns a pose of a human figure into that of a creature: wings beat, dragons float, sheep walk on four legs. `part` is
// how much of the animation, which takes `seconds`, has passed.
Pose creaturePose(const FigureLook& look, Pose pose, double seconds, double part);

using JointPlaces = std::array<Transform, JOINTS>;
// For each joint, the transform from its part's points (y upwards, the joint at 0,0) to the figure's points.
JointPlaces placeJoints(const Pose& pose, const FigureLook& look);

// Draws a figure with its feet at 0,0 of the current node.
void drawPuppet(Painter& painter, const FigureLook& look, const Pose& pose);
// Draws a moment of an effect around 0,0 of the current node.
void drawEffect(Painter& painter, const std::string& effect, const std::string& animation, double seconds);
// Returns the whole figure as SVG shapes with its feet at 0,0. Leaves out the parts of the joints in `without`.
std::string figureShapes(const FigureLook& look, const Pose& pose, std::initializer_list<Joint> without = {});
