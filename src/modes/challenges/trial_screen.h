// One family of trials: its reward multiplier, which a die raises, and its levels.
#pragma once

#include "heroes/hero_layer.h"

void showSLView(int family);  // 1 to 3; nothing happens while one is open

std::string trialTriesText(int family);  // "4/5"

// ---- What the guide points at
GuideAnchor getInstanceRefreshMenuPoint();
GuideAnchor getInstanceFightMenuPoint();  // of the first level, which is its tag
