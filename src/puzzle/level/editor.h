// The board editor for developers. It turns pieces of the running level into special pieces, such as a colour bomb. In
// a debug build the pause window leads here.
#pragma once

#include "puzzle/level/level_screen.h"

namespace puzzle {

void openBoardEditor(LevelScreen& screen);

}  // namespace puzzle
