// The timing and positions that fights read from a figure's skeleton. They are the same with and without a window.
#pragma once

#include "battle/rules/buff.h"
#include "engine/geometry.h"

class FigureData;

enum class BodySlot : uint8_t { Point, Point2, Point3, Point4, Point5, CenterPoint, Collision };
inline constexpr int SLOTS = 7;

struct Motion {
    double seconds = -1;  // length of the animation; -1 if the skeleton doesn't have it
    // When the animation's events "Point" (entry 1) to "Point8" happen; -1 for none.
    std::array<double, MAX_TICKS + 1> point;
    std::array<CardCall, MAX_TICKS + 1> call{};  // how a fighter who is hit reacts to each of these events
    Motion() { point.fill(-1); }
};

class Body {
public:
    explicit Body(const FigureData* data = nullptr);
    // The timing of an animation, which is read from the skeleton when it is first needed.
    const Motion& motion(NameId animation) const;
    double seconds(NameId animation) const { return motion(animation).seconds; }
    bool isSkeleton() const { return data != nullptr; }
    bool hasSlot(BodySlot slot) const { return slots[size_t(slot)]; }
    // Returns where a named point of the skeleton is at a moment of an animation, in the figure's own coordinates: x
    // forward, y up.
    Vec2 slot(BodySlot slot, NameId animation, double seconds) const;

private:
    const FigureData* data;
    std::array<bool, SLOTS> slots{};
    mutable std::vector<std::unique_ptr<Motion>> motions;  // the timing of each animation, by NameId
};
