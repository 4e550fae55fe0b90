// Obstacles that change pieces where they stand: the storm of a level, ice storms, and disguises.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {
constexpr int DISGUISE_DRAWS = 100;
// How many layers of its obstacle an ice storm leaves on a cell, by the number of times that the storm has blown.
constexpr std::array<int, 4> LAYERS_OF_A_BLOW{0, 0, 2, 1};
constexpr Kinds SHELTERS = kinds(pBuffer_TYPE_Freeze, pTYPE_Element_Reclaim, pTYPE_Element_Shell);
}  // namespace

Next randomStorm(pCombat& combat) {
    const Level::Storm& storm = combat.level->randomStorm;
    if (!storm.step || combat.step % storm.step) return Next::HandOn;
    const Cells struck = combat.dice.some(combat.where(isEasyPrey), storm.count);
    for (Cell cell : struck) combat.cover(cell, storm.type);
    combat.tell(StormStruck{struck});
    return Next::HandOn;
}

// Lets the ice storms blow that were hit. Later rules refill the cells that they leave empty.
Next processIceStorm(pCombat& combat) {
    for (Cell cell : combat.cellsWith(pTYPE_Element_IceStorm)) {
        Overlay& storm = *combat[cell].find(pTYPE_Element_IceStorm);
        if (!std::exchange(storm.willProcess, false)) continue;
        const auto blow = size_t(++storm.eliminateIndex);
        const int layers = blow < LAYERS_OF_A_BLOW.size() ? LAYERS_OF_A_BLOW[blow] : 0;
        const Cells blown = combat.where(
            [&](const Square& at) {
                return at.has(storm.subType) || (CheckIsEliminateEliment(at) && !at.hasAny(SHELTERS));
            },
            around(cell));
        for (Cell near : blown) {
            combat.removePiece(near);
            for (int layer = 0; layer < layers; ++layer) combat[near].insert(storm.subType);
        }
        combat.tell(IceStormBlew{cell, blown});
    }
    return Next::HandOn;
}

// Gives disguised pieces new colours that make no run. If none are found, the run is eliminated like any other.
Next processDisguise(pCombat& combat) {
    const Cells disguised = combat.where([](const Square& at) { return at.piece.isDisguise; });
    if (!disguised) return Next::HandOn;
    Cells redrawn = disguised;
    for (int draw = 0; redrawn && draw < DISGUISE_DRAWS; ++draw) {
        for (Cell cell : redrawn) combat[cell].piece.iconIndex = int8_t(combat.drawPiece());
        redrawn = cellsInRuns(combat) & disguised;
    }
    combat.tell(Disguised{disguised});
    return eliminateRuns(combat);
}

}  // namespace puzzle
