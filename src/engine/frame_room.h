// The extra height of devices that are taller than the design, and how layouts use it.
#pragma once

#include "engine/node.h"

// The height in points above and below the design that texts and buttons may use. Devices with a notch and rounded
// corners have more height than that, which only backgrounds fill.
struct FrameRoom {
    double above = 0, below = 0;
};
FrameRoom frameRoom();
bool frameIsNotched();

// The nodes that a layout marks with `grow`, each with its largest scale; 0 for nodes that only become higher.
using Growing = std::map<const Node*, double>;
// Gives the growing nodes the extra height, except for `left` points above the layout. Moves nodes above and below them
// towards the edges.
void growToFrame(Node& layout, const Growing& growing, double left = 0);
// How many of the points that a layout `asked` to keep free above itself are kept free. Devices with little room above
// get fewer.
double roomLeft(double asked);
