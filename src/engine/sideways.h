// Scenes for a phone that is held sideways. On a desktop their picture and the mouse pointer are turned back, and an
// upright window becomes a wide one.
#pragma once

#include "engine/node.h"

constexpr Size SIDEWAYS{480, 320};  // the size of the layouts of sideways scenes

// Turns the scene by -90 degrees around its middle and centres its layout in it. Nodes that are added later, such as
// toasts and questions, are turned with the scene.
void layOnSide(Node& scene, Node& layout);
bool sceneLiesOnSide();  // true if the running scene is turned
