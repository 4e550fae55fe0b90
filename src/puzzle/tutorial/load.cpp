// Sets up the puzzle mode's lessons and cut-scenes at the start.

namespace puzzle {

void loadTutorial() {}

}  // namespace puzzle
