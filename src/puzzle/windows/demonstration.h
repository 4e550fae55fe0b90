// A small board that shows again and again what a booster does.
#pragma once

#include "engine/node.h"

namespace puzzle {

NodePtr demonstrationOf(int64_t item);  // shows what the booster does; null for an item that does nothing to the board

}  // namespace puzzle
