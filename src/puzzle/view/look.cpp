#include "puzzle/view/look.h"

#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

constexpr Kinds NO_TILE = kinds(pTYPE_WALL, pTYPE_HELL);
constexpr Kinds ON_THE_FLOOR = kinds(pTYPE_HOLL, pTYPE_Element_Reclaim, pBuffer_TYPE_Frost);
// Obstacles without a picture, or with one that depends on the cells beside them.
constexpr Kinds UNPICTURED = NO_TILE | kinds(pTYPE_NONE, pTYPE_Mark, pTYPE_Element_Light, pType_Barrier_CNFill);

std::string numbered(const std::string& name, int number) { return name + "." + std::to_string(number); }

void addPips(Look& look, int count) {
    if (count > 0) look.pictures.push_back(numbered("Pips", std::min(count, 5)));
}

DoorDirection wayTo(Cell from, Cell to) {
    if (from.row == to.row) return to.col < from.col ? DOOR_LEFT : DOOR_RIGHT;
    return to.row > from.row ? DOOR_UP : DOOR_DOWN;
}

// Draws the part of a path in one cell: from the cell's middle to the cells before and after it on the path.
void addArms(Look& look, const std::string& name, const std::vector<Cell>& path, Cell cell) {
    const auto here = std::ranges::find(path, cell);
    if (here == path.end()) return;
    if (here != path.begin()) look.pictures.push_back(numbered(name, wayTo(cell, here[-1])));
    look.pictures.push_back(here + 1 == path.end() ? name + ".end" : numbered(name, wayTo(cell, here[1])));
}

const char* signOf(const Piece& piece) {
    if (piece.tempItem) return "Sign.box";
    if (piece.isDisguise) return "Sign.disguise";
    switch (piece.subType) {
        case pTYPE_Element_Rabbit:
            return "Sign.rabbit";
        case pTYPE_Element_Ball_Step:
            return "Sign.ball";
        case pTYPE_Element_Bomb_Barrier:
            return "Sign.bomb";
        case pType_Barrier_CNFill:
            return "Sign.monster";
        case pType_Barrier_RewardCoin:
            return "Sign.coin";
    }
    return nullptr;
}

void addBody(Look& look, const Piece& piece) {
    const int value = piece.iconIndex, colour = colourOf(value);
    const std::string body = !isColour(colour)       ? "Piece"
                             : CheckIsBendUse(value) ? "Furious"
                             : !isStripe(value)      ? "Piece"
                             : CheckIs4RowUse(value) ? "Merged.row"
                                                     : "Merged.column";
    if (CheckIsBendUse(value)) look.pictures.push_back("Stripes.bend");
    if (const char* sign = signOf(piece); sign && isColour(colour))
        look.pictures.insert(look.pictures.end(), {numbered("Plate", colour), sign});
    else if (colour) look.pictures.push_back(numbered(body, colour));
    else if (CheckIsSuperUse(value)) look.pictures.push_back("Piece.bomb");
    else if (CheckIsCrystal(value)) look.pictures.push_back("Board.crystal");
    else if (value == pBuffer_TYPE_Toy1) look.pictures.push_back("Piece.toy");
    if (isStripe(value)) look.pictures.push_back(CheckIs4RowUse(value) ? "Stripes.row" : "Stripes.column");
}

// The planet of a level, which sets the colours of the floor and its rim. A planet has two pages of the map.
int planetOf(const Level& level) { return std::clamp(int(level.wayPoint % 1000 + 39) / 40, 1, 8); }

Look floorLook(const Level& level, const BoardState& board, Cell cell) {
    const Square& square = board[cell];
    if (square.hasAny(NO_TILE)) {
        const bool passed = square.has(pTYPE_HELL) && cell.row < level.colMaxRow[size_t(cell.col)];
        return passed ? Look{{"Board.gap"}} : Look{};
    }
    Look look{{numbered("Cell", 2 * planetOf(level) - 1 + (cell.row + cell.col) % 2)}};
    for (const Overlay& overlay : square.overlays())
        if (bitOf(overlay.value) & ON_THE_FLOOR) look.pictures.push_back(overlayPicture(overlay));
    if (currValidRect(level, board).has(cell)) look.pictures.push_back("Board.range");
    if (level.randomPutIn.position.has(cell)) look.pictures.push_back("Board.burrow");
    addArms(look, "Road", level.roadInfo.roads, cell);
    const Overlay* light = square.find(pTYPE_Element_Light);
    for (const std::vector<Cell>& path : level.paths)
        addArms(look, light && light->state ? "Light" : "Path", path, cell);
    if (light && light->state) look.pictures.push_back("Board.light");
    return look;
}

// Plain clouds look different from cell to cell.
std::string cloudPicture(const Overlay& cloud, Cell cell) {
    if (cloud.subType != 1) return overlayPicture(cloud);
    const int place = cell.col * 4 + cell.row * 7;
    return place % 13 == 6 ? "Board.cloud.ears" : place % 3 == 0 ? "Board.cloud.curl" : "Board.cloud.1";
}

Look coverLook(const Level& level, const BoardState& board, Cell cell) {
    Look look;
    const Square& square = board[cell];
    const auto overlays = square.overlays();
    for (auto overlay = overlays.rbegin(); overlay != overlays.rend(); ++overlay) {
        const int kind = overlay->value;
        if (bitOf(kind) & (UNPICTURED | ON_THE_FLOOR | RIDES)) continue;
        if (kind == pTYPE_Element_ReScure || kind == pTYPE_Element_ColorDoor)
            look.pictures.push_back(numbered("Small", std::clamp<int>(overlay->subType, 1, pNormalMax_ICON)));
        look.pictures.push_back(kind == pTYPE_Element_Clouds ? cloudPicture(*overlay, cell) : overlayPicture(*overlay));
        if (kind == pTYPE_Element_FlipDoor) addPips(look, 3 - board.step % 3);
        else if (kind == pTYPE_Locked_Door && overlay->subType == DOOR_POST) look.digit = overlay->cd - overlay->currCD;
        else if (overlay->eliminateNum > 1 && overlay->eliminateIndex >= 0) addPips(look, overlay->layersLeft());
    }
    if (const Overlay* desert = square.find(pTYPE_Element_Reclaim); desert && desert->layersLeft() > 1)
        addPips(look, desert->layersLeft());
    for (const std::vector<Cell>& path : level.paths) {
        const auto here = std::ranges::find(path, cell);
        if (here == path.end()) continue;
        if (here + 1 == path.end()) look.pictures.push_back("Board.goal");
        else if (square.has(pTYPE_Element_Turbo)) look.pictures.push_back(numbered("Arrow", wayTo(cell, here[1])));
    }
    if (const Level::Road& road = level.roadInfo; !road.roads.empty() && cell == road.roads.front())
        look.pictures.push_back(numbered("Gate", wayTo(cell, road.startKey)));
    if (level.showPortals)
        for (const Level::Portal& portal : level.portals) {
            if (portal.inPoint == cell) look.pictures.push_back("Board.portalIn");
            if (portal.outPoint == cell) look.pictures.push_back("Board.portalOut");
        }
    if (level.mode == PVEPlayModelToy && level.toys.pointouts.has(cell)) look.pictures.push_back("Board.exit");
    if (board.targetOf(pBuffer_TYPE_Toy1) != NO_TARGET && cell.row == level.colMaxRow[size_t(cell.col)] &&
        std::ranges::count(level.toys.pointCols, cell.col))
        look.pictures.push_back("Board.entry");
    if (level.toys.landingRow < pMaxRow && cell.row == level.toys.landingRow) look.pictures.push_back("Board.landing");
    return look;
}

}  // namespace

std::string overlayPicture(const Overlay& overlay) {
    const std::string name = "Board." + std::string(factsOf(overlay.value).name);
    switch (overlay.value) {
        case pTYPE_Element_Clouds:
            return numbered(name, overlay.subType);
        case pTYPE_Element_Reclaim:
            return numbered(name, std::clamp(overlay.layersLeft(), 1, 2));
        case pTYPE_Element_SnowMan:
            return overlay.state ? "Board.broken" : "Board.clamp";
        case pTYPE_JUMP_MONSTER3:
            return overlay.state >= 2 ? name + ".hit" : name;
        case pTYPE_Locked_Door:
            if (overlay.subType == DOOR_POST) return numbered(name, std::clamp<int>(overlay.direction, 1, 4));
            return overlay.direction >= DOOR_UP ? "Board.lock.upright" : "Board.lock";
    }
    return name;
}

Look pieceLook(const Square& square) {
    Look look;
    const Piece& piece = square.piece;
    if (const Overlay* quarter = square.find(pTYPE_Element_SnowMan); quarter && quarter->subType == 1)
        return {{"Board.snowman.whole"}};
    if (!piece) return look;
    const bool inShell = piece.subType == pTYPE_Element_Shell;
    if (inShell && !piece.subState) look.pictures.push_back("Board.shell.open");
    addBody(look, piece);
    if (inShell && piece.subState) look.pictures.push_back("Board.shell");
    for (const Overlay& overlay : square.overlays())
        if ((bitOf(overlay.value) & RIDES) && overlay.value != pTYPE_Element_Shell)
            look.pictures.push_back(overlayPicture(overlay));
    if (piece.flower) look.pictures.push_back("Board.prey");

    if (piece.flower) look.digit = piece.flowerSteps;
    else if (piece.RMCount) look.digit = piece.RMCount + 1;
    else look.digit = std::max<int>(piece.subStep, 0);
    return look;
}

Look lookOf(Storey storey, const Level& level, const BoardState& board, Cell cell) {
    const Square& square = board[cell];
    switch (storey) {
        case RIM:
            return square.hasAny(NO_TILE) ? Look{} : Look{{numbered("Board.rim", planetOf(level))}};
        case FLOOR:
            return floorLook(level, board, cell);
        case PIECE:
            return pieceLook(square);
        case EDGE:
            return square.has(pTYPE_Element_Clouds) ? Look{{"Board.cloud.edge"}} : Look{};
        case COVER:
            return coverLook(level, board, cell);
    }
    return {};
}

}  // namespace puzzle
