// Stands in front of a scene that takes many frames to build.
#pragma once

#include "engine/node.h"

// Replaces the running scene. `progress` does a slice of the work and gives the percentage; a frame makes as many calls
// as fit into it. At 100 or more the target becomes the running scene. `combatType` is that of the fight.
void loadingScene_init(std::function<double()> progress, const NodePtr& target, int combatType = 0);
// Covers a parent, or the running scene, instead: a hero walks up one of two paths to the town.
void loadingScene_init2(int variant, std::function<double()> progress, const NodePtr& parent = {});
