// The three doors: colour doors take pieces, flip doors hide a cell for three moves, locked doors block a line.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

constexpr int FLIP_MOVES = 3;
// Obstacles that a closed flip door doesn't hide.
constexpr Kinds DOOR_FRAME =
    kinds(pTYPE_Element_FlipDoor, pTYPE_ClosedDoor, pTYPE_WALL, pTYPE_HELL) | LEFT_FENCES | DOWN_FENCES;

// Gives a colour door a new colour, if possible one that no door shows.
void drawDoorColour(pCombat& combat, Overlay& door) {
    // The door's own old colour is struck out as well, so a redraw changes it. If the doors show
    // all colours, the draw is from the full list and may repeat one.
    std::vector<int> free = combat.normalElimimateSets;
    for (Cell cell : combat.cellsWith(pTYPE_Element_ColorDoor))
        std::erase(free, combat[cell].find(pTYPE_Element_ColorDoor)->subType);
    door.subType = int8_t(combat.dice.among(free.empty() ? combat.normalElimimateSets : free));
}

void closeFlipDoor(pCombat& combat, Cell cell) {
    // Lifts everything but the frame off the cell and stores it with the piece until openFlipDoor
    // puts it back. The piece's flower mark is cleared, so it doesn't return with the piece.
    Square kept = combat[cell].lift(~DOOR_FRAME);
    kept.piece = std::exchange(combat[cell].piece, {});
    kept.piece.flower = kept.piece.flowerSteps = 0;
    combat.behindDoors.emplace_back(cell, kept);
    combat[cell].insert(pTYPE_ClosedDoor);
}

void openFlipDoor(pCombat& combat, Cell cell) {
    Square& square = combat[cell];
    square.erase(pTYPE_ClosedDoor);
    auto kept = std::ranges::find(combat.behindDoors, cell, &std::pair<Cell, Square>::first);
    // Without a stored square the door just opens.
    if (kept != combat.behindDoors.end()) {
        square.piece = kept->second.piece;
        for (const Overlay& overlay : kept->second.overlays()) square.put(overlay);
        combat.behindDoors.erase(kept);
    }
    processElementNone(combat, cell);
}

// The next cells that a locked door blocks in its line, as far as they hold normal pieces.
Cells getPointToLock(const BoardState& board, Cell door, const Overlay& post) {
    const int rows = (post.direction == DOOR_UP) - (post.direction == DOOR_DOWN);
    const int cols = (post.direction == DOOR_RIGHT) - (post.direction == DOOR_LEFT);
    // The locks already out form an unbroken line from the door, so their count tells where the
    // next one goes. For a door at row 2 that points up, with 2 locks out and a count of 2,
    // distances 3 and 4 give rows 5 and 6. The first unsuitable cell ends the line.
    const int out = locksOf(board, door).count();
    Cells line;
    for (int distance = out + 1; distance <= out + post.count; ++distance) {
        const Cell cell = shifted(door, rows * distance, cols * distance);
        if (!checkBound(cell) || !checkIsNormalElement(board[cell])) break;
        line.add(cell);
    }
    return line;
}

void releaseLocks(pCombat& combat, Cell door) {
    const Cells locks = locksOf(combat, door);
    for (Cell lock : locks) combat[lock].erase(pTYPE_Locked_Door);
    combat.tell(DoorOpened{door, locks});
}

void turnLockedDoor(pCombat& combat, Cell door) {
    Overlay& post = *combat[door].find(pTYPE_Locked_Door);
    // The count moves only while no lock is out. With locks out it stays at cd, so the door
    // extends its line at each turn. If the locks were broken at that point, the count passes cd
    // and starts again from 0.
    if (!locksOf(combat, door) && ++post.currCD > post.cd) post.currCD = 0;
    if (post.currCD != post.cd) return combat.tell(Counted{pTYPE_Locked_Door}, true);
    const Cells line = getPointToLock(combat, door, post);
    // Nothing more can be locked: the door takes back its whole line and begins a new count.
    if (!line) {
        post.currCD = 0;
        return releaseLocks(combat, door);
    }
    // Each lock stores the door's key, by which locksOf and breakLock find the two ends again.
    for (Cell cell : line)
        combat[cell].put({.value = pTYPE_Locked_Door,
                          .subType = DOOR_LOCK,
                          .direction = post.direction,
                          .pKey = int8_t(keyOf(door))});
    combat.tell(DoorLocked{door, line});
}

}  // namespace

void initColorDoors(pCombat& combat) {
    // Doors are drawn one by one, so each avoids the colours given before it. Doors that have a
    // colour keep it.
    for (Cell cell : combat.cellsWith(pTYPE_Element_ColorDoor))
        if (Overlay& door = *combat[cell].find(pTYPE_Element_ColorDoor); !door.subType) drawDoorColour(combat, door);
}

std::optional<Cell> enterColorDoor(pCombat& combat, int colour) {
    for (Cell cell : combat.cellsWith(pTYPE_Element_ColorDoor))
        if (Overlay& door = *combat[cell].find(pTYPE_Element_ColorDoor); door.subType == colour) {
            // The door is only marked here. It keeps its colour until processColorDoor runs, so
            // more pieces of that colour can enter first.
            door.willProcess = true;
            return cell;
        }
    return std::nullopt;
}

Next processColorDoor(pCombat& combat) {
    Cells changed;
    // The exchange clears the mark, so a door changes once however many pieces have entered.
    for (Cell cell : combat.cellsWith(pTYPE_Element_ColorDoor))
        if (Overlay& door = *combat[cell].find(pTYPE_Element_ColorDoor); std::exchange(door.willProcess, false)) {
            drawDoorColour(combat, door);
            changed.add(cell);
        }
    if (changed) combat.tell(ColorDoorsChanged{changed});
    return Next::HandOn;
}

// Doors that are closed from the start get their cell's contents stored, so that they can open
// like the others.
void InitFlipDoorState(pCombat& combat) {
    for (Cell cell : combat.cellsWith(pTYPE_ClosedDoor)) closeFlipDoor(combat, cell);
}

Next processFlipDoor(pCombat& combat) {
    if (combat.step % FLIP_MOVES) {
        combat.tell(Counted{pTYPE_Element_FlipDoor}, true);
        return Next::HandOn;
    }
    // Both sets are taken before any door turns. Otherwise the doors that close now would count as
    // closed and open again at once.
    const Cells opening = combat.cellsWith(pTYPE_ClosedDoor),
                closing = combat.cellsWith(pTYPE_Element_FlipDoor) - opening;
    for (Cell cell : closing) closeFlipDoor(combat, cell);
    for (Cell cell : opening) openFlipDoor(combat, cell);
    combat.tell(FlipDoorsTurned{opening, closing});
    return settle(combat);
}

Cells locksOf(const BoardState& board, Cell door) {
    return board.where([&](const Square& at) { return at.find(pTYPE_Locked_Door)->pKey == keyOf(door); },
                       board.cellsWith(pTYPE_Locked_Door));
}

void breakLock(pCombat& combat, Cell cell) {
    const Overlay* hit = combat[cell].find(pTYPE_Locked_Door);
    if (!hit) return;  // another lock of the same line has opened the door already
    // A hit on a lock leads to its door through the stored key; a hit on the post is at the door
    // already.
    const Cell door = hit->subType == DOOR_LOCK ? getRowCol(hit->pKey) : cell;
    if (!locksOf(combat, door)) return;
    // After a swap the door's own rule still runs, and resets the door's count of moves. After a booster that rule
    // doesn't run.
    if (combat.move.usingItemEliminate) combat[door].find(pTYPE_Locked_Door)->currCD = 0;
    releaseLocks(combat, door);
}

Next processLockedDoor(pCombat& combat) {
    // The flag lets the doors turn once a move. It stays set when settle asks for a restart, so
    // the repeated pass skips them, and is cleared when the board has come to rest. A booster
    // doesn't advance them.
    if (!combat.move.usingItemEliminate && !std::exchange(combat.move.isElementLockedDoorFlag, true))
        for (Cell door : combat.where([](const Square& at) { return at.find(pTYPE_Locked_Door)->subType == DOOR_POST; },
                                      combat.cellsWith(pTYPE_Locked_Door)))
            turnLockedDoor(combat, door);
    if (settle(combat) == Next::Restart) return Next::Restart;
    combat.move.isElementLockedDoorFlag = false;
    return Next::HandOn;
}

}  // namespace puzzle
