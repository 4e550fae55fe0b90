// The screen of a family of trials: the reward multiplier, which is drawn with a die, and the levels.
#pragma once

#include "heroes/hero_layer.h"

void showSLView(int family);  // opens family 1 to 3, unless a family is already open

std::string trialTriesText(int family);  // the remaining tries of a family, such as "4/5"

// ---- What the guide points at
std::shared_ptr<Button> getInstanceRefreshMenuPoint();
std::shared_ptr<Button> getInstanceFightMenuPoint();  // the fight button of the first level, whose tag is 1
