// One family of trials: its reward multiplier, which a die raises, and its levels.
#pragma once

#include "heroes/hero_layer.h"

void showSLView(int family);  // 1 to 3; nothing happens while one is open

std::string trialTriesText(int family);  // "4/5"

// ---- For the guide: each acts on the open view, or does nothing.
void SMGui0505_01();           // closes it
void SMGui0505_04();           // rolls the die
void SMGui0506_01(int level);  // challenges
GuideAnchor getInstanceRefreshMenuPoint();
GuideAnchor getInstanceFightMenuPoint();  // of the first level, which is its tag
