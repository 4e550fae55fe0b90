// How rewards of the match-3 mode fly to where they are kept. They fly over the running scene, from a point of it, and
// end with it; no touch waits for them.
#pragma once

#include "engine/geometry.h"
#include "runtime/reward_table.h"

namespace puzzle {

void dailyanimation1(Vec2 from);  // eight diamonds
void dailyanimation2(Vec2 from);  // ten coins

// Currencies burst towards their purses, however much there is of them; up to six items pop out and go to the bag one
// by one. `done` follows the last item.
void jumpanimation(Vec2 from, const std::vector<Reward>& rewards, std::function<void()> done = {});

// A level's pay: a bubble opens and throws three pieces each of its energy and its coins.
void dailyanimation3(Vec2 from, const std::vector<Reward>& rewards, std::function<void()> done = {});

}  // namespace puzzle
