// A slider, whose thumb is dragged between two ends, or sent to one end by a tap on its button.
#pragma once

#include "engine/widgets.h"

namespace puzzle {

// The thumb stands in `layer`, and stays where it is let go.
void handleSlippingControl(Node& layer, Button& left, Button& right, Node& thumb, double leftX, double range);

}  // namespace puzzle
