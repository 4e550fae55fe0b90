// The board editor for developers, which turns pieces of the running level into specials. In a debug build the pause
// window leads here.
#pragma once

#include "puzzle/level/level_screen.h"

namespace puzzle {

void openBoardEditor(LevelScreen& screen);

}  // namespace puzzle
