// The contents of a skeleton: its animations and the paths of its slots. Only the figure files include this header.
#pragma once

#include "engine/figure.h"
#include "engine/figure_pose.h"

// The path of a slot over time, in straight lines.
struct SlotPath {
    struct Stop {
        double at;
        Vec2 place;
    };
    std::vector<Stop> stops;  // the places on the path; there is at least one
    Vec2 place(double seconds) const;
};

struct FigureMotion {
    FigureAnimation animation;
    std::vector<std::pair<std::string, SlotPath>> slots;  // the slots that this animation moves itself
    std::vector<std::pair<Turn, Track>> tracks;           // the movements of the figure's joints
    Pose pose(double seconds) const;
};

// Returns the joint that a skin moves with. A skin is a picture that covers a part of the body. Its slot is called
// "Skins_Head", for example, or "Skins1_Head" for a second layer.
std::optional<Joint> skinJoint(std::string_view slot);

struct FigureData::Parts {
    std::unordered_map<std::string, FigureMotion> motions;
    std::vector<std::pair<std::string, SlotPath>> slots;  // the slots' paths in animations that don't move them

    const FigureMotion* motion(const std::string& animation) const;
    const SlotPath* slot(const std::string& slot, const FigureMotion* during) const;
};
