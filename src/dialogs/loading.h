// The loading screens, which are shown while a scene is built over many frames.
#pragma once

#include "engine/node.h"

// Replaces the running scene by a loading screen. `progress` does a small part of the work and returns the percentage
// that is done; it is called several times per frame. At 100 or more, `target` becomes the running scene. `combatType`
// is the type of the fight.
void loadingScene_init(std::function<double()> progress, const NodePtr& target, int combatType = 0);
// Shows a loading screen over `parent`, or over the running scene. A hero walks to the town on one of two paths.
void loadingScene_init2(int variant, std::function<double()> progress, const NodePtr& parent = {});
