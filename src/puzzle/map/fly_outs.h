// Animations of the match-3 mode's rewards, which fly from a point of the running scene to where they are kept. They
// end with the scene, and block no touches.
#pragma once

#include "engine/geometry.h"
#include "runtime/reward_table.h"

namespace puzzle {

void dailyanimation1(Vec2 from);  // lets eight diamonds fly to the player's purse
void dailyanimation2(Vec2 from);  // lets ten coins fly to the player's purse

// Currencies burst towards their purses, always with the same number of pictures. Up to six items pop out and go to the
// bag one by one. `done` is called after the last item.
void jumpanimation(Vec2 from, const std::vector<Reward>& rewards, std::function<void()> done = {});

// The pay of a level: a bubble opens, and three pictures each of energy and coins fly out.
void dailyanimation3(Vec2 from, const std::vector<Reward>& rewards, std::function<void()> done = {});

}  // namespace puzzle
