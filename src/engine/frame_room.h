// What a device taller than the design adds to it, and how layouts take it.
#pragma once

#include "engine/node.h"

// Above and below the design, in its points, for what players read and tap. On devices with a notch and rounded corners
// that isn't all: only grounds reach into the rest.
struct FrameRoom {
    double above = 0, below = 0;
};
FrameRoom frameRoom();
bool frameIsNotched();

// The nodes that a layout marks with `grow`, and how many times as large each may be shown; 0 for those that only get
// higher.
using Growing = std::map<const Node*, double>;
// Gives them the extra height, but for what is left to others above the layout. What stands above and below them moves
// to the edges.
void growToFrame(Node& layout, const Growing& growing, double left = 0);
// What a layout that asks for so many points leaves to others: less on devices that have little room above.
double roomLeft(double asked);
