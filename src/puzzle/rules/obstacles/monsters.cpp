// Monsters that move by themselves: jumpers ride from piece to piece, swallow monsters eat pieces.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

// The neighbouring cell to which a jumper moves, or its own cell if none is free.
Cell drawJump(pCombat& combat, Cell from, Cells reserved) {
    Cells free;
    for (Cell to : neighbours(from))
        if (checkBound(to) && !reserved.has(to) && CheckIsEliminateEliment(combat[to]) &&
            !fenceBetween(combat, from, to) &&
            !combat[to].hasAny(kinds(pBuffer_TYPE_Freeze, pTYPE_Element_Shell, pType_Barrier_CNFill)))
            free.add(to);
    return free && !isFrozen(combat[from]) ? combat.dice.among(free) : from;
}

void SeparateMonster(pCombat& combat, Cell cell) {
    const Cell to = drawJump(combat, cell, {});
    combat[cell].erase(pTYPE_JUMP_MONSTER2);
    combat[cell].insert(pTYPE_JUMP_MONSTER);
    combat[to].insert(pTYPE_JUMP_MONSTER);
    combat.tell(JumperSplit{{cell, to}});
}

Cells getCanSwallowElements(const BoardState& board) { return board.where(isEasyPrey); }

}  // namespace

// All jumpers choose their cells before any of them moves, so that none enters a cell that another has just left.
Next processJumperMonsters(pCombat& combat) {
    JumpersMoved moved;
    Cells reserved, splitting;
    for (Cell cell : combat.where([](const Square& at) { return at.hasAny(JUMPERS); })) {
        if (const Overlay* big = combat[cell].find(pTYPE_JUMP_MONSTER2); big && big->state) {
            splitting.add(cell);
        } else if (const Cell to = drawJump(combat, cell, reserved); to != cell) {
            reserved.add(to);
            moved.shifts.push_back({cell, to});
        }
    }
    for (auto [from, to] : moved.shifts) combat[to].put(combat[from].lift(JUMPERS).overlays().front());
    if (!moved.shifts.empty()) combat.tell(std::move(moved));
    for (Cell cell : splitting) SeparateMonster(combat, cell);
    return eliminateRuns(combat);
}

// A swallow monster that was hit eats nothing for two moves. A second hit in that time removes it.
Next processSwallowMonsters(pCombat& combat) {
    const Cells monsters = combat.cellsWith(pTYPE_JUMP_MONSTER3);
    Swallowed swallowed;
    bool recovered = false;
    for (Cell cell : monsters) {
        Overlay& monster = *combat[cell].find(pTYPE_JUMP_MONSTER3);
        if (monster.state == 2) {
            if (std::exchange(monster.lastState, 2) != 2) continue;
            monster.state = monster.lastState = 1;
            recovered = true;
        } else if (const Cells prey = getCanSwallowElements(combat)) {
            const Cell to = combat.dice.among(prey);
            combat.removePiece(to);
            combat.movePiece(cell, to);
            swallowed.shifts.push_back({cell, to});
        }
    }
    if (combat.swallowStep > 0 && monsters.count() >= combat.level->JumperMonster3Info.count) combat.swallowStep = -1;
    if (!swallowed.shifts.empty()) combat.tell(std::move(swallowed));
    else if (recovered) combat.tell(Counted{pTYPE_JUMP_MONSTER3});
    return settle(combat);
}

}  // namespace puzzle
