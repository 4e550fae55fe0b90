// Which obstacles are hit when pieces are eliminated, and what a hit does to each kind of obstacle.
#include "puzzle/rules/cells.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

namespace {

// If a cell has several obstacles, the one that stands first in this list takes the hit.
constexpr std::array HIT_IN_THE_CELL{
    pTYPE_JUMP_MONSTER,    pTYPE_JUMP_MONSTER2,   pTYPE_Element_SnowMan,  pBuffer_TYPE_IceCube,
    pTYPE_Element_Clouds,  pTYPE_Element_Poison,  pBuffer_TYPE_Freeze,    pBuffer_TYPE_Frost,
    pTYPE_Element_Barrier, pTYPE_JUMP_MONSTER3,   pTYPE_Locked_Door,      pTYPE_Element_Reclaim,
    pTYPE_Element_Light,   pTYPE_Element_ReScure, pTYPE_Element_IceStorm, pTYPE_WindBag};
constexpr std::array HIT_BESIDE_A_RUN{
    pTYPE_JUMP_MONSTER,    pTYPE_Element_SnowMan, pTYPE_Element_Clouds,   pBuffer_TYPE_IceCube, pTYPE_Element_Poison,
    pTYPE_Element_Barrier, pTYPE_Element_ReScure, pTYPE_Element_IceStorm, pTYPE_JUMP_MONSTER3,  pTYPE_WindBag};
constexpr std::array HIT_BESIDE_A_COLOUR_BOMB{pTYPE_Element_Poison, pTYPE_Element_Clouds};
constexpr Kinds TAKE_HITS = std::apply([](auto... kind) { return kinds(kind...); }, HIT_IN_THE_CELL);
static_assert(!(HIT_BY_BLASTS & ~TAKE_HITS), "each obstacle that blasts hit must be in HIT_IN_THE_CELL");

std::optional<Kind> firstPresent(const Square& square, std::span<const Kind> order) {
    if (square.overlayKinds())
        for (Kind kind : order)
            if (square.has(kind)) return kind;
    return std::nullopt;
}

struct Damage {
    bool gone = false;
    int counts = 1;  // how much the hit adds to a goal that asks for this kind of obstacle
};
constexpr Damage REMOVED{true, 1}, ONLY_WORN{false, 0};

Damage hitCloud(pCombat& combat, Overlay& cloud) {
    switch (cloud.subType) {
        case pTYPE_Element_Cloud_cloud1:
            return {true, 0};
        case pTYPE_Element_Cloud_Stone1:
            return REMOVED;
        case pTYPE_Element_Cloud_Stone2:
            combat.colorStone = true;
            return {true, 2};
        case pTYPE_Element_Cloud_cloud2:
            cloud.subType = pTYPE_Element_Cloud_cloud1;
    }
    return ONLY_WORN;
}

Damage damage(pCombat& combat, Overlay& overlay) {
    switch (overlay.value) {
        case pBuffer_TYPE_IceCube:
        case pTYPE_Element_Barrier:
        case pTYPE_Element_Barrier_DOWN:
        case pTYPE_Element_Barrie_Left:
            return ++overlay.eliminateIndex >= overlay.eliminateNum ? REMOVED : ONLY_WORN;
        case pTYPE_Element_Reclaim:
            return {.gone = ++overlay.eliminateIndex >= overlay.eliminateNum};
        case pTYPE_Element_Clouds:
            return hitCloud(combat, overlay);
        case pTYPE_Element_ReScure:
        case pTYPE_WindBag:
            if (overlay.eliminateIndex >= 0 && overlay.layersLeft() >= 0) ++overlay.eliminateIndex;
            return {};
        case pTYPE_Element_Light:
            if (!combat.PassCondition) overlay.state = 1;
            return {};
        case pTYPE_JUMP_MONSTER2:  // a big jumper that was hit splits later; until then only the first hit counts
            return {.counts = !std::exchange(overlay.state, 1)};
        case pTYPE_Element_SnowMan:
            overlay.state = 1;
            return ONLY_WORN;
        case pTYPE_Element_IceStorm:
            if (!overlay.layersLeft()) return REMOVED;
            overlay.willProcess = true;
            return ONLY_WORN;
        case pTYPE_JUMP_MONSTER3:
            if (++overlay.state < 3) return ONLY_WORN;
            combat.swallowStep = std::max(0, combat.swallowStep);
            return REMOVED;
        case pTYPE_Locked_Door:
            return {};
        case pTYPE_Element_Poison:
            combat.move.poisonHit = true;
    }
    return REMOVED;
}

}  // namespace

void Pass::updateBarriers(size_t index) {
    const Subset& subset = found.cacheTable[index];
    const EliminationKind kind = subset.eoeType;
    const bool isRun = kind > EOEliminatType_1 && kind < EOEliminatType_4_USEROW;
    for (Cell cell : subset.orignlist) {
        if (isRun) hitNeighbours(cell, HIT_BESIDE_A_RUN, index);
        if (kind == EOEliminatType_5_SUPER) hitNeighbours(cell, HIT_BESIDE_A_COLOUR_BOMB, index);
        updateBarrierList(cell, index);
    }
    if (kind != EOEliminatType_1 && kind != EOEliminatType_5_SUPER && kind < EOEliminatType4T5)
        updateRealBarrier(index);
}

void Pass::updateBarrierList(Cell cell, size_t index) {
    if (breakCrystal(cell, index)) return;
    const std::optional<Kind> kind = firstPresent(combat[cell], HIT_IN_THE_CELL);
    if (!kind) return;
    // Sand takes the hit: the piece under it stays as it was, and scores nothing yet. Only a colour bomb that turns
    // pieces into special pieces reaches through sand.
    Fate& fate = fates[indexOf(cell)];
    const bool converted =
        found.cacheTable[index].eoeType >= EOEliminatType4T5 && fate.operation > PVEANIMATE_ELIMINATE;
    if (kind == pBuffer_TYPE_Freeze && held.has(cell) && !converted) {
        combat[cell].piece = fate.piece;
        fate.operation = PVEANIMATE_NONE;
        fate.value = pTYPE_NONE;
        fate.score = 0;
    }
    addBarrierInfo(cell, *kind, index);
}

void Pass::hitNeighbours(Cell cell, std::span<const Kind> order, size_t index) {
    if (isFrozen(combat[cell])) return;
    for (Cell near : neighbours(cell)) {
        if (!checkBound(near)) continue;
        breakCrystal(near, index);
        if (auto kind = firstPresent(combat[near], order)) addBarrierInfo(near, *kind, index);
    }
}

// Hits the breakable fences that a run or blast passes through.
void Pass::updateRealBarrier(size_t index) {
    const Subset& subset = found.cacheTable[index];
    for (Cell cell : subset.orignlist)
        for (auto [fence, beyond] : {std::pair{pTYPE_Element_Barrier_DOWN, shifted(cell, -1, 0)},
                                     std::pair{pTYPE_Element_Barrie_Left, shifted(cell, 0, -1)}})
            if (combat[cell].has(fence) && (beyond == subset.anchor || (subset.orignlist.has(beyond) &&
                                                                        !combat[beyond].has(pBuffer_TYPE_IceCube))))
                addBarrierInfo(cell, fence, index);
}

bool Pass::breakCrystal(Cell cell, size_t index) {
    if (!CheckIsCrystal(combat.valueAt(cell))) return false;
    Fate& fate = hold(cell, index);
    fate.operation = PVEANIMATE_ELIMINATE;
    fate.value = pTYPE_Element_Crystal;
    combat[cell].piece = {};
    return true;
}

void Pass::addBarrierInfo(Cell cell, int kind, size_t index) {
    // An obstacle takes only one hit at a time, however many runs and blasts reach it together.
    if (std::ranges::any_of(hits, [&](const Hit& hit) { return hit.cell == cell && hit.barrier.value == kind; }))
        return;
    Square& square = combat[cell];
    Overlay& overlay = *square.find(kind);
    const auto [gone, counts] = damage(combat, overlay);
    hits.push_back({.cell = cell,
                    .barrier = overlay,
                    .gone = gone,
                    .score = factsOf(kind).points * found.cacheTable[index].eliminateStep,
                    .target = counts ? pveRecorElementZ(combat, kind, counts) : NO_TARGET});
    hold(cell, index).score += hits.back().score;
    if (!gone) return;

    square.erase(kind);
    if (kind == pTYPE_JUMP_MONSTER3) square.piece = {};
    if (bitOf(kind) & BLOCKS_DROP) processElementNone(combat, cell);
    if (Overlay* light = square.find(pTYPE_Element_Light); light && (bitOf(kind) & HOLDS_NO_PIECE))
        damage(combat, *light);
}

void processElementNone(pCombat& combat, Cell cell) {
    Cells open, seen;
    open.add(cell);
    auto enter = [&](Cell below) {
        if (!checkBound(below)) return;
        combat[below].erase(pTYPE_NONE);
        if (checkCanbeFilled(combat[below])) open.add(below);
    };
    while (const Cells left = open - seen) {
        const Cell from = *left;
        seen.add(from);
        for (int side : {0, -1, 1}) enter(shifted(from, -1, side));
        for (const Level::Portal& portal : combat.level->portals)
            if (portal.inPoint == from) enter(portal.outPoint);
    }
}

}  // namespace puzzle
