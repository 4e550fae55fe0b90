// Sets up a level's board: its colours, pieces without a run but with a possible swap, and the obstacles' first state.
#include <ranges>

#include "puzzle/rules/cells.h"
#include "puzzle/rules/hints.h"
#include "puzzle/rules/obstacles/obstacles.h"
#include "puzzle/rules/subsets.h"

namespace puzzle {

namespace {

using Rows = std::vector<std::array<Square, pMaxCol>>;
constexpr int BOARDS_TRIED = 1000, DRAWS_FOR_A_CELL = 50;
constexpr size_t RATED_DRAWS = 10;

void initRandomElementValue(pCombat& combat) {
    const Level::Colours& rule = combat.level->eliminatElements;
    std::vector<int>& colours = combat.normalElimimateSets = rule.Inevitable;
    std::vector<int> others;
    for (int colour = 1; colour <= pNormalMax_ICON; ++colour)
        if (!std::ranges::count(colours, colour) && !std::ranges::count(rule.NotInevitable, colour))
            others.push_back(colour);
    while (int(colours.size()) < rule.randomNum && !others.empty()) {
        colours.push_back(combat.dice.among(others));
        std::erase(others, colours.back());
    }

    std::vector<int>& draws = combat.randomElimimateSets = colours;
    if (rule.InevitableRate.empty()) return;
    for (auto [value, tenths] : rule.InevitableRate) draws.insert(draws.end(), size_t(tenths - 1), value);
    while (draws.size() < RATED_DRAWS) draws.push_back(1 + combat.dice.below(pNormalMax_ICON));
    draws.resize(RATED_DRAWS);
}

bool wantsPiece(const Square& square) {
    // The cells of the road start empty, except where the level puts a monster. So do the cells of locked doors.
    if (square.hasAny(kinds(pTYPE_Locked_Door, pType_Barrier_CNFill)) && !square.piece.subType) return false;
    return !square.piece && !square.hasAny(HOLDS_NO_PIECE);
}

bool completesRun(const Rows& rows, int row, int col) {
    auto colourAt = [&](int r, int c) {
        const bool inside = r >= 0 && r < int(rows.size()) && c >= 0 && c < pMaxCol;
        return inside ? colourOf(rows[size_t(r)][size_t(c)].piece.iconIndex) : 0;
    };
    for (auto [down, right] : {std::pair{0, 1}, std::pair{1, 0}}) {
        int length = 1;
        for (int way : {-1, 1})
            for (int i = way; colourAt(row + i * down, col + i * right) == colourAt(row, col); i += way) ++length;
        if (length >= 3) return true;
    }
    return false;
}

// Puts random pieces into all cells that need one. Returns the level's rows; the top eight are the board.
Rows drawPieces(pCombat& combat) {
    Rows rows = combat.level->rows;
    for (int row = 0; row < int(rows.size()); ++row)
        for (int col = 0; col < pMaxCol; ++col) {
            Square& square = rows[size_t(row)][size_t(col)];
            if (!wantsPiece(square)) continue;
            int draws = 0;
            do
                square.piece.iconIndex =
                    int8_t(square.piece.subType ? combat.dice.among(combat.normalElimimateSets) : combat.drawPiece());
            while (completesRun(rows, row, col) && ++draws < DRAWS_FOR_A_CELL);
        }
    for (Cell cell : ALL_CELLS) combat[cell] = rows[size_t(pMaxRow - cell.row)][size_t(cell.col - 1)];
    return rows;
}

// Puts a toy at the top of a column if the level needs toys but its board has none.
void placeFirstToy(pCombat& combat) {
    const Level& level = *combat.level;
    if (level.mode != PVEPlayModelToy || combat.toys()) return;
    const int col = combat.dice.among(level.toys.pointCols), value = combat.pCRecords[0].type;
    Square& top = combat[{level.colMaxRow[size_t(col)], col}];
    top.piece = pieceOf(value);
    if (value == pTYPE_Element_UFO) top.insert(value);
}

bool initMaxtrix(pCombat& combat) {
    const bool scripted = combat.script && combat.script->board.size() == CELL_COUNT;
    // A board without random pieces is taken as it is, even if it has runs.
    const bool fixed = scripted || std::ranges::none_of(combat.level->rows | std::views::join, wantsPiece);
    for (int attempt = 0; attempt < BOARDS_TRIED; ++attempt) {
        Rows rows = drawPieces(combat);
        if (scripted)
            for (Cell cell : ALL_CELLS) combat[cell].piece.iconIndex = int8_t(combat.script->board[indexOf(cell)]);
        placeFirstToy(combat);
        if (!fixed && (cellsInRuns(combat) || !hasMove(combat))) continue;
        if (combat.level->hasClouds()) combat.cloundsData = std::make_shared<const Rows>(std::move(rows));
        return true;
    }
    return false;
}

}  // namespace

pCombat::pCombat(const Level& level, uint64_t seed, const Script* script) : level(&level), script(script), dice{seed} {
    pCRecords = level.passCondition;
    gateStep = level.gateStep;
    initRandomElementValue(*this);
    if (!initMaxtrix(*this)) outcome = Outcome::Lost;  // the level's fixed pieces form a run, or leave no possible swap
    initColorDoors(*this);
    InitFlipDoorState(*this);
    initRoadMonster(*this);
    timeBack = std::make_shared<const BoardState>(*this);
}

}  // namespace puzzle
