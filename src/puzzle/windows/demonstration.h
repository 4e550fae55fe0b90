// A small board on which a booster shows what it does, again and again.
#pragma once

#include "engine/node.h"

namespace puzzle {

NodePtr demonstrationOf(int64_t item);  // none for an item that does nothing to the board

}  // namespace puzzle
