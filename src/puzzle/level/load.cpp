// Sets up the puzzle mode's level screen at the start.

namespace puzzle {

void loadLevelScreen() {}

}  // namespace puzzle
