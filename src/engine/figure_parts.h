// What a skeleton is made of: its animations with the ways of their slots. Only the figure files include this.
#pragma once

#include "engine/figure.h"
#include "engine/figure_pose.h"

// A way from place to place in straight lines, by time.
struct SlotPath {
    struct Stop {
        double at;
        Vec2 place;
    };
    std::vector<Stop> stops;  // never empty
    Vec2 place(double seconds) const;
};

struct FigureMotion {
    FigureAnimation animation;
    std::vector<std::pair<std::string, SlotPath>> slots;  // those that this animation places by itself
    std::vector<std::pair<Turn, Track>> tracks;           // how a puppet moves
    Pose pose(double seconds) const;
};

// The joint of a puppet with which a slot for skins moves: "Skins_Head", or "Skins1_Head" for a second layer.
std::optional<Joint> skinJoint(std::string_view slot);

struct FigureData::Parts {
    std::unordered_map<std::string, FigureMotion> motions;
    std::vector<std::pair<std::string, SlotPath>> slots;  // where a slot is unless the animation says otherwise

    const FigureMotion* motion(const std::string& animation) const;
    const SlotPath* slot(const std::string& slot, const FigureMotion* during) const;
};
