#include "puzzle/rules/chain.h"

#include "puzzle/rules/hints.h"
#include "puzzle/rules/obstacles/obstacles.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

namespace {

// The most rounds of eliminations that one move may cause. Without a limit, a level whose new pieces always match would
// never come to rest.
constexpr int MOST_WAVES = 2000;

enum Turn { EVERY_PASS, ONCE_A_SWAP };  // how often an obstacle acts in a move; ONCE_A_SWAP: not after a booster
struct Rule {
    Next (*process)(pCombat&);
    Kinds needs;  // the obstacle's rule runs only if the board has one of these kinds; 0: always
    Turn turn;
    bool evenWhenPassed = false;
};
// clang-format off
constexpr Rule CHAIN[] = {
    {processElementTurbo,      kinds(pTYPE_Element_Light),     EVERY_PASS, true},
    {processElementTurboPutIn, kinds(pTYPE_Element_Light),     EVERY_PASS},
    {processJumperMonsters,    JUMPERS,                        EVERY_PASS},
    {processSwallowMonsters,   kinds(pTYPE_JUMP_MONSTER3),     ONCE_A_SWAP},
    {processElementSnowMan,    kinds(pTYPE_Element_SnowMan),   EVERY_PASS},
    {processColorDoor,         kinds(pTYPE_Element_ColorDoor), ONCE_A_SWAP},
    {randomStorm,              0,                              ONCE_A_SWAP},
    {processBallStepInfo,      0,                              ONCE_A_SWAP},
    {processBombBarrierInfo,   0,                              ONCE_A_SWAP},
    {processPoisonFrog,        0,                              ONCE_A_SWAP},
    {processShell,             kinds(pTYPE_Element_Shell),     ONCE_A_SWAP},
    {processDisguise,          0,                              ONCE_A_SWAP},
    {processReScure,           kinds(pTYPE_Element_ReScure),   EVERY_PASS},
    {processIceStorm,          kinds(pTYPE_Element_IceStorm),  EVERY_PASS},
    {processElementUFO,        kinds(pTYPE_Element_UFO),       ONCE_A_SWAP},
    {processRabbit,            0,                              ONCE_A_SWAP},
    {processRandomPutIn,       0,                              ONCE_A_SWAP},
    {processShell2,            kinds(pTYPE_Element_Shell2),    ONCE_A_SWAP, true},
    {processFlipDoor,          kinds(pTYPE_Element_FlipDoor),  ONCE_A_SWAP},
    {processLockedDoor,        kinds(pTYPE_Locked_Door),       EVERY_PASS},
    {processRoadMonster,       kinds(pType_Barrier_CNFill),    EVERY_PASS},
    {processWindBag,           0,                              EVERY_PASS, true},
    {proccessClounds,          0,                              EVERY_PASS},
};
// clang-format on

static_assert(std::size(CHAIN) <= 32);  // `reEliminateCounts` has one bit for each obstacle's rule

Next runChain(pCombat& combat) {
    Kinds present = 0;
    for (const Square& square : combat.squares) present |= square.overlayKinds();
    for (const Rule& rule : CHAIN) {
        if (combat.PassCondition && !rule.evenWhenPassed) continue;
        if (rule.turn == ONCE_A_SWAP) {
            const uint32_t guard = 1u << (&rule - CHAIN);
            if (combat.move.usingItemEliminate || (combat.move.reEliminateCounts & guard)) continue;
            combat.move.reEliminateCounts |= guard;
        }
        if (rule.needs && !(rule.needs & present)) continue;
        if (const Next next = rule.process(combat); next != Next::HandOn) return next;
    }
    return Next::HandOn;
}

// Carries out the next eliminations that need no move of the player. Returns false if there are none.
bool cascade(pCombat& combat) {
    pCombat::Move& move = combat.move;
    if (move.automaticEliminating && AutoEliminateElement(combat)) return true;
    if (eliminateRuns(combat) == Next::Restart) return true;
    if (combat.level->caculateType != ElimCalculateDefalut) move.automaticEliminating = false;
    if (!std::exchange(move.clearsBoard, false)) return false;
    Detection found;
    clearScreen5T5(combat, found);
    return eliminateAllCryStalNodeInfos(combat, found);
}

void generateTips(pCombat& combat) {
    const int left = combat.stepsLeft();
    if (!combat.gateStep) return;
    if (left <= 5 && !std::exchange(combat.lastTimeTips, true)) combat.tell(Tip{PVE_TIP_LAST5});
    if (left == 5 && !std::exchange(combat.lastAddStepTips, true)) combat.tell(Tip{PVE_TIP_ADDSTEP});
    if (left == 4) combat.tell(Tip{PVE_TIP_LAST4});
    if (combat.step == combat.gateStep / 3 && std::ranges::none_of(combat.pCRecords, &Target::Index))
        combat.tell(Tip{PVE_TIP_WIN});
    if (left <= 0) combat.tell(Tip{PVE_TIP_FAIL, pGAMETYPE_STEP});
}

}  // namespace

Next eliminateRuns(pCombat& combat) {
    Detection found;
    if (!EliminateElement(combat, found)) return Next::HandOn;
    eliminateAllCryStalNodeInfos(combat, found, combat.move.automaticEliminating);
    return Next::Restart;
}

Next settle(pCombat& combat) {
    Detection found;
    EliminateElement(combat, found);
    return eliminateAllCryStalNodeInfos(combat, found) ? Next::Restart : Next::HandOn;
}

bool animationActionEnd(pCombat& combat) {
    while (combat.move.waves < MOST_WAVES) {
        if (cascade(combat)) continue;
        if (const Next next = runChain(combat); next != Next::Restart) return next == Next::HandOn;
    }
    return true;
}

Outcome enterEliminateAction(pCombat& combat, Detection& found) {
    eliminateAllCryStalNodeInfos(combat, found);
    return animationActionEnd(combat) ? checkMatrixbeforeEnd(combat) : combat.outcome;
}

Outcome checkMatrixbeforeEnd(pCombat& combat) {
    combat.move.automaticEliminating = false;
    if (combat.PassCondition) {
        processEnjoyTime(combat);
        return combat.outcome = Outcome::Won;
    }
    if (!hasMove(combat)) {
        ++combat.reshuffles;
        if (!resetArray(combat)) return endUnfinished(combat);
    }
    generateTips(combat);
    return combat.outcome = combat.usedAllSteps() ? Outcome::OutOfMoves : Outcome::Playing;
}

Outcome endUnfinished(pCombat& combat) {
    if (!combat.level->isActivity()) return combat.outcome = Outcome::Lost;
    combat.PassCondition = true;
    return checkMatrixbeforeEnd(combat);
}

}  // namespace puzzle
