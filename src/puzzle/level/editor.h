// For developers: turns pieces of the running level into specials. The pause leads here in a debug build.
#pragma once

#include "puzzle/level/level_screen.h"

namespace puzzle {

void openBoardEditor(LevelScreen& screen);

}  // namespace puzzle
