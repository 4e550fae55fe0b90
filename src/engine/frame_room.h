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

// The nodes that a layout marks with `grow`: they become larger on devices that are taller than the design. The number
// is a node's largest scale; 0 for nodes that only become higher.
using Growing = std::map<const Node*, double>;
// Gives a taller device's extra height to the growing nodes, except for `left` points above the layout. Moves the nodes
// above and below them towards the edges.
void growToFrame(Node& layout, const Growing& growing, double left = 0);
// On taller devices, a layout can ask for some points above itself to be kept free. Returns how many it gets: fewer
// than it `asked` for if the device has little extra height.
double roomLeft(double asked);
