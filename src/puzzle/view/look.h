// Decides which pictures show a cell. A pet's outline tells the colour, and what it holds before its face tells the
// kind. Pieces without a colour are no pets. The pictures are drawn in pets.xml, obstacles.xml and board.xml of
// `assets/pictures/`.
#pragma once

#include "puzzle/rules/level.h"

namespace puzzle {

// The layers in which a cell is drawn, from the bottom up. Only pictures on `PIECE` move. The pictures of `RIM` and
// `EDGE` are larger than a cell and lie under the others, so they outline the whole floor and each mass of clouds.
enum Storey { RIM, FLOOR, PIECE, EDGE, COVER };
inline constexpr std::array STOREYS{RIM, FLOOR, PIECE, EDGE, COVER};

struct Look {
    std::vector<std::string> pictures;  // the pictures from the bottom up, all with the same middle
    int digit = 0;                      // the number in the corner, which counts moves or hits; 0 for none
    bool operator==(const Look&) const = default;
};

Look lookOf(Storey storey, const Level& level, const BoardState& board, Cell cell);
Look pieceLook(const Square& square);  // the look of a piece, together with the monster, shell or UFO that rides on it
std::string overlayPicture(const Overlay& overlay);

}  // namespace puzzle
