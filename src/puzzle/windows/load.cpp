// Sets up the puzzle mode's windows at the start.

namespace puzzle {

void loadWindows() {}

}  // namespace puzzle
