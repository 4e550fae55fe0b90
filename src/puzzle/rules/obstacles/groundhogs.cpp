// Groundhogs walk their paths as far as eliminations have lit them, and eat what stands in the way.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

bool canEnter(const Square& square) { return square.piece ? isExposed(square) : checkCanbeFilled(square); }

// Eats the piece in a groundhog's new cell. The groundhog must stand there already, or the refill would fill the cell.
void swallowTurboElement(pCombat& combat, Cell cell) {
    Detection found;
    if (combat[cell].piece) {
        Subset bite{.eoeType = EOEliminatType_1, .anchor = cell};
        found.InsertSubsetListInfo(bite, cell, PVEANIMATE_ELIMINATE, combat.valueAt(cell));
        found.add(bite);
    }
    combat.move.eliminateNormalSoundStep = 0;  // each bite sounds like a first elimination
    eliminateAllCryStalNodeInfos(combat, found, true);
}

void turboMoveToFinishedPoint(pCombat& combat, Cell cell, int path) {
    const int underWay = combat.cellsWith(pTYPE_Element_Turbo).count() + int(combat.elementBornSet.size());
    const int target = pveRecorElementZ(combat, pTYPE_Element_Turbo);
    if (target != NO_TARGET && combat.pCRecords[size_t(target)].missing() >= underWay)
        combat.elementBornSet.push_back(path);
    combat[cell].erase(pTYPE_Element_Turbo);
    addScore(combat, GROUNDHOG_SCORE);
    combat.tell(GroundhogArrived{cell, target}, true);
    Detection none;
    eliminateAllCryStalNodeInfos(combat, none, true);
}

bool processOneTurbo(pCombat& combat, Cell start) {
    const Overlay groundhog = *combat[start].find(pTYPE_Element_Turbo);
    const std::vector<Cell>& path = combat.level->paths[size_t(groundhog.subType - 1)];
    auto canGoOn = [&](auto from) {
        if (++from == path.end()) return false;
        const Overlay* light = combat[*from].find(pTYPE_Element_Light);
        return light && light->state && canEnter(combat[*from]);
    };
    auto at = std::ranges::find(path, start);
    for (; canGoOn(at); ++at) {
        combat[at[0]].erase(pTYPE_Element_Turbo);
        combat[at[1]].put(groundhog);
        combat.tell(GroundhogWalked{{at[0], at[1]}, *at == start, !canGoOn(at + 1)}, *at != start);
        swallowTurboElement(combat, at[1]);
    }
    if (*at == path.back()) turboMoveToFinishedPoint(combat, *at, groundhog.subType);
    return *at != start;
}

// Puts out all lights except those under groundhogs.
void resetLights(pCombat& combat) {
    bool changed = false;
    for (Cell cell : combat.cellsWith(pTYPE_Element_Light)) {
        const bool lit = combat[cell].has(pTYPE_Element_Turbo);
        changed |= std::exchange(combat[cell].find(pTYPE_Element_Light)->state, lit) != lit;
    }
    if (changed) combat.tell(Counted{pTYPE_Element_Light});
}

}  // namespace

Next processElementTurbo(pCombat& combat) {
    bool walked = false;
    for (Cell cell : combat.cellsWith(pTYPE_Element_Turbo)) walked |= processOneTurbo(combat, cell);
    if (walked) return Next::Restart;
    resetLights(combat);
    return Next::HandOn;
}

// Lets a waiting groundhog enter as soon as the first cell of its path is free.
Next processElementTurboPutIn(pCombat& combat) {
    for (size_t i = 0; i < combat.elementBornSet.size(); ++i) {
        const int path = combat.elementBornSet[i];
        const Cell entry = combat.level->paths[size_t(path - 1)].front();
        if (!canEnter(combat[entry])) continue;
        combat.elementBornSet.erase(combat.elementBornSet.begin() + int(i));
        combat[entry].put({.value = pTYPE_Element_Turbo, .subType = int8_t(path)});
        combat.tell(GroundhogEntered{entry});
        swallowTurboElement(combat, entry);
        combat.tell(GROUNDHOG_ENTERED);
        return Next::Restart;
    }
    return Next::HandOn;
}

}  // namespace puzzle
