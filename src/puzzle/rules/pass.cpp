#include "puzzle/rules/pass.h"

#include "puzzle/rules/cells.h"
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

constexpr int BLASTED_CELL_SCORE = 15, RARE_PIECE_SCORE = 100, COIN_SCORE = 1000;

// Returns the points for a kind of elimination. Runs and single hits earn more with each further elimination of the
// same move (`step`).
int EliminateTypeConvertToScore(EliminationKind kind, int step) {
    constexpr std::array POINTS{30, 30, 50, 50, 150, 100, 200, 200, 250, 300, 0, 0, 500, 1000, 1500, 2000, 2500, 5000};
    return POINTS[kind] * (kind < EOEliminatType_4_USEROW ? step : 1);
}

int cellScore(const Subset& subset, Cell cell, const Piece& piece) {
    const int step = subset.eliminateStep;
    int score = subset.eoeType >= EOEliminatType_4_USEROW ? BLASTED_CELL_SCORE : 0;
    if (cell == subset.anchor) score = EliminateTypeConvertToScore(subset.eoeType, step);
    if (piece.isDisguise || piece.subType == pType_Barrier_CNFill) score += RARE_PIECE_SCORE * step;
    if (piece.subType == pType_Barrier_RewardCoin) score += COIN_SCORE * step;
    return score;
}

}  // namespace

Pass::Pass(pCombat& combat, Detection& found) : combat(combat), found(found) {
    // The table of eliminations grows during this loop, since each special piece that is reached adds its blast.
    for (size_t index = 0; index < found.cacheTable.size(); ++index) preConvertSubsetList(index);
    for (size_t index = 0; index < found.cacheTable.size(); ++index) updateBarriers(index);

    bool sounds = false;
    for (const Subset& subset : found.cacheTable) {
        if (subset.eoeType == EOEliminatType4T5) pveRecorElementZ(combat, pTYPE_EOEliminatType4T5);
        if (subset.eoeType == EOEliminatType4TL) pveRecorElementZ(combat, pTYPE_EOEliminatType4TL);
        if (subset.eoeType == EOEliminatType_5_SUPER) ++combat.move.eliminateNormalSoundStep;
        sounds |= subset.eoeType < EOEliminatType_4_USEROW && subset.orignlist;
    }
    combat.move.eliminateNormalSoundStep += sounds;

    int points = 0;
    for (Cell cell : held) {
        Fate& fate = fates[indexOf(cell)];
        points += fate.score;
        if (fate.operation != PVEANIMATE_NONE) countPiece(fate);
    }
    for (Cell cell : held)
        if (Fate& fate = fates[indexOf(cell)]; fate.operation != PVEANIMATE_NONE) clearPiece(cell, fate);
    addScore(combat, points);
}

Pass::Fate& Pass::hold(Cell cell, size_t subset) {
    Fate& fate = fates[indexOf(cell)];
    if (!held.has(cell)) fate = {.piece = combat[cell].piece, .holder = int16_t(subset)};
    held.add(cell);
    return fate;
}

// Decides what a run or blast does to its cells. On the board only the pieces' values change yet: later blasts then
// skip removed pieces and reach new special pieces. The rest of a piece stays until the piece is counted, since sand
// may still save it.
void Pass::preConvertSubsetList(size_t index) {
    Subset& subset = found.cacheTable[index];
    if (!subset.isTrigger) ++combat.move.eliminateStep;
    if (!subset.isTrigger && !subset.isWindBag) subset.eliminateStep = combat.move.eliminateStep;
    if (combat.roadLength) hitRoadPieces(subset, index);

    Cells reached;
    for (Cell cell : subset.list) {
        const auto [operation, value] = subset[cell];
        if (operation == PVEANIMATE_NONE) continue;
        Square& square = combat[cell];
        Fate& fate = hold(cell, index);
        fate.holder = int16_t(index);
        fate.operation = operation;
        fate.value = value;
        fate.score += cellScore(subset, cell, square.piece);
        fate.hurtsBoss |= decreaseSWMBlood(combat, cell, subset.eoeType);
        square.piece.iconIndex = operation == PVEANIMATE_ELIMINATE ? int8_t(pTYPE_NONE) : value;
        if (operation == PVEANIMATE_ELIMINATE && isSpecial(value) && !isFrozen(square)) reached.add(cell);
    }
    if (subset.isTrigger && !subset.list.has(subset.anchor)) {
        Fate& special = hold(subset.anchor, index);
        special.trigger = int16_t(index);
        special.score += EliminateTypeConvertToScore(subset.eoeType, 1);
    }
    // Pairs with a colour bomb set off no special pieces: they make special pieces, or clear everything anyway.
    if (subset.eoeType >= EOEliminatType4T5) return;
    for (Cell cell : reached - found.specialElement)
        setOffSpecial(combat, found, cell, fates[indexOf(cell)].value, true);
}

// Hits the pieces on the road. Those that survive more hits only lose one. No special piece is made on the road; a bend
// is made beside it instead.
void Pass::hitRoadPieces(Subset& subset, size_t index) {
    const Cells onRoad = combat.cellsWith(pType_Barrier_CNFill) & subset.list;
    for (Cell cell : onRoad) {
        Piece& piece = combat[cell].piece;
        const Cells beside =
            combat.where([](const Square& at) { return isColour(at.piece.iconIndex); }, subset.list - onRoad);
        if (subset.eoeType == EOEliminatType_4_BEND && subset[cell].operation > PVEANIMATE_ELIMINATE && beside)
            subset[*beside] = subset[cell];
        Fate& fate = hold(cell, index);
        subset.set(cell, piece.RMCount ? PVEANIMATE_NONE : PVEANIMATE_ELIMINATE, piece.iconIndex);
        if (piece.RMCount) {
            --piece.RMCount;
            subset.orignlist.remove(cell);
        } else if (combat.SWMonster) {
            combat.SWMonster->blood = std::max(0, combat.SWMonster->blood - 1);
            fate.hurtsBoss = true;
        }
    }
}

// Counts an eliminated piece for a target. A piece counts for one target at most.
void Pass::countPiece(Fate& fate) {
    auto wanted = [&](int type) { return combat.targetOf(type) != NO_TARGET; };
    const bool goes = fate.operation == PVEANIMATE_ELIMINATE;
    const EliminationKind by = found.cacheTable[size_t(fate.holder)].eoeType;
    int type = colourOf(fate.value);
    if (fate.piece.subType == pType_Barrier_RewardCoin) {
        type = pType_Barrier_CNFill;
    } else if (wanted(pTYPE_EOEliminatType4T5) || wanted(pTYPE_EOEliminatType4TL)) {
        return;
    } else if (goes && (isStripe(fate.value) || by == EOEliminatType4T5) && wanted(pTYPE_EOEliminatType_4)) {
        type = pTYPE_EOEliminatType_4;
    } else if (goes && (CheckIsBendUse(fate.value) || by == EOEliminatTypeLT5) &&
               wanted(pTYPE_EOEliminatType_4_USEROW)) {
        type = pTYPE_EOEliminatType_4_USEROW;
    } else if (wanted(pTYPE_Element_ColorDoor)) {
        const std::optional<Cell> door = enterColorDoor(combat, type);
        if (!door) return;
        fate.colorDoor = int8_t(keyOf(*door));
        type = pTYPE_Element_ColorDoor;
    } else if (fate.piece.subType == pTYPE_Element_Rabbit && wanted(pTYPE_Element_Rabbit)) {
        type = pTYPE_Element_Rabbit;
    } else if (CheckIsCrystal(fate.value)) {
        type = pTYPE_Element_Crystal;
    } else if (checkIsCombinant(type) || (checkIsCombinant2(type) && !goes)) {
        return;
    }
    fate.target = int8_t(pveRecorElementZ(combat, type));
}

void Pass::clearPiece(Cell cell, Fate& fate) {
    const Piece& old = fate.piece;
    if (old.subType == pTYPE_Element_Rabbit && old.isMust) ++combat.reliveElementRabbit;
    if (old.subType == pTYPE_Element_Ball_Step && old.subStep != 0 && !combat.PassCondition && combat.gateStep) {
        fate.addedSteps = old.award;
        combat.gateStep += old.award;
    }
    combat.removePiece(cell);
    if (fate.operation == PVEANIMATE_ELIMINATE) return cleared.add(cell);
    generated.add(cell);
    combat[cell].piece = {.iconIndex = fate.value, .flower = old.flower, .flowerSteps = old.flowerSteps};
}

std::vector<SubsetAction> Pass::actions() const {
    std::vector<SubsetAction> set;
    for (const Subset& subset : found.cacheTable)
        set.push_back({subset.eoeType, subset.anchor, subset.next, subset.value, subset.nextValue, subset.isTrigger,
                       subset.delayerTime, subset.band});
    for (Cell cell : held) {
        const Fate& fate = fates[indexOf(cell)];
        CellAction action{.cell = cell,
                          .piece = fate.piece,
                          .eliminateType = BoardOperation(fate.operation),
                          .value = fate.value,
                          .score = fate.score,
                          .target = fate.target,
                          .addedSteps = fate.addedSteps,
                          .hurtsBoss = fate.hurtsBoss,
                          .TriggerAction = fate.trigger};
        if (fate.colorDoor) action.colorDoor = getRowCol(fate.colorDoor);
        std::ranges::copy_if(hits, std::back_inserter(action.buff), [&](const Hit& hit) { return hit.cell == cell; });
        set[size_t(fate.holder)].list.push_back(std::move(action));
    }
    return set;
}

// Praises the player for a long combo, or for clearing many pieces at once. Each degree of praise comes once a move.
static void praise(pCombat& combat, int cleared) {
    constexpr int MANY_PIECES = 10;
    enum { NONE, NICE, SUPER };
    const int combo = combat.move.eliminateNormalSoundStep;
    const int degree = combo >= 6 ? SUPER : combo >= 3 || cleared >= MANY_PIECES ? NICE : NONE;
    if (combat.PassCondition || degree <= combat.move.praised) return;
    combat.move.praised = degree;
    combat.tell(Tip{PVE_TIP_SHOWNICE, degree == SUPER ? 1 : 2}, true);
}

bool eliminateAllCryStalNodeInfos(pCombat& combat, Detection& found, bool overlaps) {
    Wave wave;
    Cells hitLocks;
    int cleared = 0;
    if (!found.cacheTable.empty()) {
        const Pass pass(combat, found);
        cleared = pass.cleared.count();
        if (combat.beats) wave.set = pass.actions();
        for (const Hit& hit : pass.hits)
            if (hit.barrier.value == pTYPE_Locked_Door) hitLocks.add(hit.cell);
    }
    const int scoreBefore = combat.PVEScore;
    if (!FillElements(combat, combat.beats ? &wave.downAction : nullptr) && found.cacheTable.empty()) return false;
    ++combat.move.waves;
    wave.eliminateNormalSoundStep = combat.move.eliminateNormalSoundStep;
    combat.tell(std::move(wave), overlaps);
    praise(combat, cleared);
    // A refill adds points only if a toy has left the board.
    if (combat.PVEScore > scoreBefore) combat.tell(TOY_COLLECTED);
    for (Cell cell : hitLocks) breakLock(combat, cell);
    checkRewardCoins(combat);
    return true;
}

}  // namespace puzzle
