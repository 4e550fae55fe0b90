// Touches on the board: two taps or a drag swap two pieces, and a tap chooses the cell for a booster.
#include "engine/audio.h"
#include "puzzle/level/level_screen.h"
#include "puzzle/rules/cells.h"
#include "puzzle/tutorial/dispatcher.h"

namespace puzzle {

void LevelScreen::select(std::optional<Cell> cell) {
    if (preNodeInfo) board->lean(*preNodeInfo, {});
    preNodeInfo = cell;
    board->choose(cell);
    board->lookAt(cell ? std::optional(getPointByColRow(*cell)) : std::nullopt);
}

bool LevelScreen::touchBegan(Vec2 point) {
    const Cell cell = cellAt(point);
    if (bonusTime) return leaveBonusTime(), true;
    if (!PVECheckCanTouch() || !checkBound(cell)) return false;
    if (const auto armed = boosters->useItemType;
        armed && combat.pveCheckItemCanUse(cell, *armed) && *armed != pItemTypeForeceChange)
        return useBooster(*armed, cell);
    if (!isMovable(combat[cell])) return false;
    if (preNodeInfo && canSwapCells(combat, *preNodeInfo, cell)) {
        swapCells(*preNodeInfo, cell);
    } else {
        select(cell);
        after(.1, [this, cell] {  // the sound waits, because a quick drag should only make the sound of its swap
            if (preNodeInfo == cell) playEffect("ZP_choose.mp3");
        });
        RookieGuider2(Moment::PieceChosen);
    }
    return true;
}

// Swaps the chosen piece with its neighbour in the drag's direction. A quick finger may already have passed the
// neighbour.
void LevelScreen::touchMoved(Vec2 point, Vec2 from) {
    if (!preNodeInfo || !isAtRest()) return;
    const Cell cell = *preNodeInfo;
    const Vec2 way = point - getPointByColRow(cell);
    const Cell partner =
        std::abs(way.x) > std::abs(way.y) ? shifted(cell, 0, way.x > 0 ? 1 : -1) : shifted(cell, way.y > 0 ? 1 : -1, 0);
    if (cellAt(point) != cell && checkBound(partner) && canSwapCells(combat, cell, partner)) swapCells(cell, partner);
    else {
        board->lean(cell, point - from);
        board->lookAt(point);
    }
}

void LevelScreen::touchEnded() {
    if (preNodeInfo) board->lean(*preNodeInfo, {});
}

void LevelScreen::swapCells(Cell a, Cell b) {
    const bool forced = boosters->useItemType == pItemTypeForeceChange;
    if (forced ? useBooster(pItemTypeForeceChange, a, b) : act([&] { return combat.swap(a, b); })) {
        if (!forced) RookieGuider2(Moment::Swapped);
        return;
    }
    select({});
    gameState = Busy;
    board->bounce(a, b);
    after(2 * SWAP_SECONDS, [this] {
        if (gameState == Busy) gameState = Playing;
    });
}

}  // namespace puzzle
