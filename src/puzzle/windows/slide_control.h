// A thumb that is dragged between two ends, or sent to one by a tap on its button.
#pragma once

#include "engine/widgets.h"

namespace puzzle {

// The thumb stands in `layer`, and stays where it is let go.
void handleSlippingControl(Node& layer, Button& left, Button& right, Node& thumb, double leftX, double range);

}  // namespace puzzle
