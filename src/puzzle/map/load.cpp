// Sets up the puzzle mode's map at the start.

namespace puzzle {

void loadMap() {}

}  // namespace puzzle
