// A cloud board shows a part of a taller board, and scrolls on as its clouds are cleared. Monsters hide in the clouds.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

constexpr int STONE_BENDS = 6, THROWS = 2, CLOUDS_OF_A_DEATH = 5, BALL_AWARD = 5;
constexpr int CLOUD_LINE = 3;  // the board scrolls until the highest cloud stands in this row

void burstColorStone(pCombat& combat) {
    const Cells pieces = combat.where([](const Square& at) { return isBare(at) && isColour(runColour(at)); },
                                      currValidRect(*combat.level, combat));
    const Cells bends = combat.dice.some(pieces, STONE_BENDS);
    for (Cell cell : bends) combat[cell].piece.makeSpecial(TYPE_ELEMINATE_BEND);
    combat.tell(ColorStoneBurst{bends});
}

// The wait for the first throw starts at the current move. The raised count also sets the pace:
// from the fourth monster on, proccessClounds waits 3 moves instead of 4.
void createCloudMonster(pCombat& combat) {
    ++combat.SWMonsterCount;
    const int blood = combat.level->blood;
    combat.SWMonster = {
        .type = 8 + combat.dice.below(2), .blood = blood, .originBlood = blood, .currSWMstep = combat.step};
}

Cells getNormalElementSet(const BoardState& board, int firstRow, int lastRow) {
    return board.where(isPlainColour, area({firstRow, 1}, {lastRow, pMaxCol}));
}

void throwClouds(pCombat& combat) {
    combat.SWMonster->currSWMstep = combat.step;
    BossAttacked attack;
    // Ends after two clouds, or sooner if rows 3 to 6 run out of plain pieces.
    for (Cells pieces = getNormalElementSet(combat, 3, 6); pieces && attack.cells.size() < THROWS;) {
        const Cell cell = attack.cells.emplace_back(combat.dice.take(pieces));
        combat.removePiece(cell);
        combat[cell].put({.value = pTYPE_Element_Clouds, .subType = pTYPE_Element_Cloud_cloud2});
    }
    combat.tell(std::move(attack));
}

void buryCloudMonster(pCombat& combat) {
    BossDied death{.collected = CLOUDS_OF_A_DEATH,
                   .target = pveRecorElementZ(combat, pTYPE_Element_Clouds, CLOUDS_OF_A_DEATH)};
    if (const Cells pieces = getNormalElementSet(combat, 1, 4)) {
        Piece& piece = combat[*(death.ball = combat.dice.among(pieces))].piece;
        // Builds the piece anew from its colour, so that nothing else of its old state remains on
        // the ball.
        piece = {.iconIndex = piece.iconIndex,
                 .subType = pTYPE_Element_Ball_Step,
                 .subStep = Piece::NO_COUNTDOWN,
                 .award = BALL_AWARD};
    }
    combat.SWMonster.reset();
    combat.tell(death);
    // Monsters that were released while this one lived are waiting in MonsterToCreate. One of them
    // comes now, so there is one monster at a time.
    if (!combat.MonsterToCreate) return;
    --combat.MonsterToCreate;
    createCloudMonster(combat);
    combat.tell(BossAppeared{});
}

void cloundsMoveUpRows(pCombat& combat, int rows) {
    combat.currentIndex += rows;
    // Goes from the top down, so that each row is copied before it is overwritten. If currentIndex
    // has risen from 8 to 10, row 8 takes row 6, row 3 takes row 1, and rows 2 and 1 come from
    // cloundsData[8] and cloundsData[9].
    for (int row = pMaxRow; row >= 1; --row)
        for (int col = 1; col <= pMaxCol; ++col) {
            Square& square = combat[{row, col}];
            square = row > rows ? combat[{row - rows, col}]
                                : (*combat.cloundsData)[size_t(combat.currentIndex - row)][size_t(col - 1)];
            // A piece that a flower has marked stores the flower's cell. That cell has changed, too, since the board
            // has scrolled.
            if (int8_t& flower = square.piece.flower) {
                // With two rows scrolled, the key 35 becomes 55. A flower that has left the board
                // leaves 0, no mark.
                const Cell moved = shifted(getRowCol(flower), rows, 0);
                flower = int8_t(checkBound(moved) ? keyOf(moved) : 0);
            }
        }
    combat.tell(CloudsScrolled{rows});
}

// Releases the monsters that hide in visible clouds. They can't wait until a hit clears their cloud, because hits don't
// clear it.
void releaseCloudMonsters(pCombat& combat) {
    for (Cell cell : combat.cellsWith(pTYPE_Element_Clouds)) {
        Overlay& cloud = *combat[cell].find(pTYPE_Element_Clouds);
        if (cloud.subType != pTYPE_Element_Cloud_Monster) continue;
        cloud.subType = pTYPE_Element_Cloud_cloud1;
        // The first monster becomes active if there is none; further ones found in the same loop
        // are counted and wait.
        if (combat.SWMonster) ++combat.MonsterToCreate;
        else createCloudMonster(combat);
        combat.tell(BossAppeared{cell});
    }
}

}  // namespace

Cells currValidRect(const Level& level, const BoardState& board) {
    Cells cells;
    // Rows of the tall board count downwards and board rows upwards, so a rectangle's maxRow gives
    // its lower edge here. With currentIndex at 10, its row 10 is board row 1 and its row 3 is
    // board row 8.
    const int top = board.currentIndex + 1;
    for (const Level::Rect& rect : level.validRects)
        cells = cells | area({top - rect.maxRow, rect.minCol}, {top - rect.minRow, rect.maxCol});
    return cells;
}

bool decreaseSWMBlood(pCombat& combat, Cell cell, EliminationKind kind) {
    std::optional<Boss>& boss = combat.SWMonster;
    // A monster without blood takes no more hits, but stays until proccessClounds buries it.
    if (!boss || !boss->blood || !currValidRect(*combat.level, combat).has(cell)) return false;
    const int harm = kind <= EOEliminatType_3 ? 1 : 2;
    boss->blood = std::max(0, boss->blood - harm);
    pveRecorElementZ(combat, pTYPE_Element_Clouds, harm);
    return true;
}

Next proccessClounds(pCombat& combat) {
    if (!combat.cloundsData) return Next::HandOn;
    if (std::exchange(combat.colorStone, false)) burstColorStone(combat);
    if (const std::optional<Boss>& boss = combat.SWMonster) {
        if (!boss->blood) buryCloudMonster(combat);
        else if (combat.step - boss->currSWMstep >= (combat.SWMonsterCount > 3 ? 3 : 4)) throwClouds(combat);
    }
    if (combat.PassCondition) return Next::HandOn;

    int highest = 0;
    // The last cell's row remains, which relies on the cells coming in order of rising rows.
    for (Cell cell : combat.cellsWith(pTYPE_Element_Clouds)) highest = cell.row;
    // With the highest cloud in row 1 the board scrolls 2 rows, and without clouds 3, but no
    // further than the rows left in cloundsData.
    const int rows = std::min(CLOUD_LINE - highest, int(combat.cloundsData->size()) - combat.currentIndex);
    if (rows > 0) cloundsMoveUpRows(combat, rows);
    // Runs after the scroll, so that clouds which have just come into view are included.
    releaseCloudMonsters(combat);
    return settle(combat);
}

}  // namespace puzzle
