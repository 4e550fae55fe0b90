// Which pictures show a cell. A pet's outline tells the colour, what it carries in front of its face the kind, and what
// has no colour is no pet. They are drawn in `assets/pictures/`: pets.xml, obstacles.xml, board.xml.
#pragma once

#include "puzzle/rules/level.h"

namespace puzzle {

// From the bottom up. Only what stands on `PIECE` moves. `RIM` and `EDGE` reach beyond their cells, under all that lies
// above them, and so outline the whole floor and each mass of clouds.
enum Storey { RIM, FLOOR, PIECE, EDGE, COVER };
inline constexpr std::array STOREYS{RIM, FLOOR, PIECE, EDGE, COVER};

struct Look {
    std::vector<std::string> pictures;  // from the bottom up, all around one middle
    int digit = 0;                      // in the corner: moves or hits left; 0 for none
    bool operator==(const Look&) const = default;
};

Look lookOf(Storey storey, const Level& level, const BoardState& board, Cell cell);
Look pieceLook(const Square& square);  // with what rides on it
std::string overlayPicture(const Overlay& overlay);

}  // namespace puzzle
