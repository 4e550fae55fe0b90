// Rabbits and the cargos of UFOs climb with every move. The level is lost if one of them begins its turn at the top.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

// A function that says how many rows a climber rises; 0 if it can't.
using Height = int (*)(const BoardState&, Cell);

int getRabbitMoveHeight(const BoardState& board, Cell cell) {
    for (int height : {1, 2})
        if (const Cell above = shifted(cell, height, 0); checkBound(above) && CheckIsEliminateEliment(board[above]))
            return height;
    return 0;
}

// A UFO flies over any number of walls and gaps, and over one other cell.
int getUFOMoveHeight(const BoardState& board, Cell cell) {
    int passed = 0;
    for (Cell above = shifted(cell, 1, 0); checkBound(above) && passed < 2; ++above.row) {
        const Square& square = board[above];
        if (square.hasAny(kinds(pTYPE_WALL, pTYPE_HELL))) continue;
        if (isExposed(square) && !square.has(pTYPE_Element_Shell)) return above.row - cell.row;
        ++passed;
    }
    return 0;
}

// Moves all climbers up. The highest go first, so that those below can follow.
Next climb(pCombat& combat, Kind kind, Cells climbers, int exitRow, Height heightOf) {
    if (!climbers) return Next::HandOn;
    for (Cell cell : climbers)
        if (cell.row >= std::min(exitRow, combat.level->colMaxRow[size_t(cell.col)])) {
            combat.tell(Escaped{kind, cell});
            combat.outcome = Outcome::Lost;
            return Next::Stop;
        }
    Climbed climbed{kind};
    Cells stuck;
    for (int key = getValue(pMaxRow, pMaxCol); key > 0; --key) {
        const Cell cell = getRowCol(key);
        if (!climbers.has(cell)) continue;
        const int height = stuck.has(shifted(cell, 1, 0)) ? 0 : heightOf(combat, cell);
        if (!height) {
            stuck.add(cell);
            continue;
        }
        climbed.shifts.push_back({cell, shifted(cell, height, 0)});
        combat.changeElement(cell, climbed.shifts.back().to);
    }
    if (climbed.shifts.empty()) return Next::HandOn;
    combat.tell(std::move(climbed));
    return eliminateRuns(combat);
}

}  // namespace

Next processElementUFO(pCombat& combat) {
    return climb(combat, pTYPE_Element_UFO, combat.cellsWith(pTYPE_Element_UFO), combat.level->toys.landingRow,
                 getUFOMoveHeight);
}

Next processRabbit(pCombat& combat) {
    return climb(combat, pTYPE_Element_Rabbit, combat.piecesOf(pTYPE_Element_Rabbit), combat.level->randomPutIn.exitRow,
                 getRabbitMoveHeight);
}

// Turns pieces that stand on the rabbits' holes into rabbits: plain pieces first, then special pieces.
Next processRandomPutIn(pCombat& combat) {
    const Level::Rabbits& rule = combat.level->randomPutIn;
    if (!rule.position) return Next::HandOn;
    const Cells holes = combat.where(isBare, rule.position);
    Cells plain = combat.where([](const Square& at) { return isColour(at.piece.iconIndex); }, holes);
    Cells special = combat.where([](const Square& at) { return isSpecial(at.piece.iconIndex); }, holes);
    const int returning = std::exchange(combat.reliveElementRabbit, 0);
    const int coming = returning + (rule.step && combat.step % rule.step == 0 ? rule.count : 0);
    Cells rabbits;
    while (rabbits.count() < coming && (plain || special)) {
        const Cell cell = combat.dice.take(plain ? plain : special);
        const int colour = colourOf(combat.valueAt(cell));
        combat[cell].piece = {.iconIndex = int8_t(colour ? colour : combat.dice.among(combat.normalElimimateSets)),
                              .subType = pTYPE_Element_Rabbit,
                              .isMust = rabbits.count() < returning};
        rabbits.add(cell);
    }
    // Rabbits that have to come back but found no free hole try again after the next move.
    combat.reliveElementRabbit = std::max(0, returning - rabbits.count());
    if (!rabbits) return Next::HandOn;
    combat.tell(RabbitsPutIn{rabbits});
    return eliminateRuns(combat);
}

}  // namespace puzzle
