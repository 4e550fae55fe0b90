// Scenes for a phone that is held sideways. A desktop window turns their picture and the pointer back, and itself if it
// is upright.
#pragma once

#include "engine/node.h"

constexpr Size SIDEWAYS{480, 320};  // of their layouts

// Turns the scene by -90 degrees around its middle, and lets its layout fill it. Whatever is added to the scene later,
// such as a toast or a question, turns with it and stays in the middle.
void layOnSide(Node& scene, Node& layout);
bool sceneLiesOnSide();  // the running one
