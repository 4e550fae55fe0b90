// How a puppet stands at a moment: the turns of its joints, and where they put its parts.
#pragma once

#include "engine/figure_look.h"

class Painter;

// What a key of an animation sets. Angles are degrees against the figure, not against the limb above: limbs count from
// hanging straight down, all else from standing upright; forward is positive.
enum class Turn {
    X,
    Y,     // the whole figure, aside and up
    Lean,  // the whole figure around its hip
    Body,
    Head,  //
    Arm,
    Fore,
    Weapon,  // the near hand, which holds the weapon
    FarArm,
    FarFore,
    FarHold,
    Grip,  // 1: the far hand holds a long weapon too
    Leg,
    Shin,
    FarLeg,
    FarShin,
    Wind,    // how far cape and hair fly back
    Squash,  // height against the usual one
    Drop,    // 1: the weapon has left the hand and lies on the ground
    Alpha,
    Count
};
inline constexpr size_t TURNS = size_t(Turn::Count);
std::optional<Turn> turnNamed(std::string_view name);

using Pose = std::array<double, TURNS>;
extern const Pose STANDING;  // what an animation doesn't mention

// One value over time, smooth from key to key.
struct Track {
    struct Key {
        double at, value;
    };
    std::vector<Key> keys;
    double value(double seconds) const;
};

// The pose of a creature in the animations of men: wings beat, dragons float, sheep go on four legs. `part` is how far
// the animation, which takes so many seconds, has come.
Pose creaturePose(const FigureLook& look, Pose pose, double seconds, double part);

using JointPlaces = std::array<Transform, JOINTS>;
// From each part's own points (y upward, the joint at 0,0) to the figure's.
JointPlaces placeJoints(const Pose& pose, const FigureLook& look);

// Draws the figure with its feet at 0,0 of the current node.
void drawPuppet(Painter& painter, const FigureLook& look, const Pose& pose);
// Draws a moment of an effect around 0,0 of the current node.
void drawEffect(Painter& painter, const std::string& effect, const std::string& animation, double seconds);
// The whole figure as SVG shapes, its feet at 0,0.
std::string figureShapes(const FigureLook& look, const Pose& pose, std::initializer_list<Joint> without = {});
