// Carries out eliminations that happen together: removes the pieces, sets off the special pieces among them, hits
// obstacles, and counts and scores all this.
#pragma once

#include "puzzle/rules/subsets.h"

namespace puzzle {

// Carries out the eliminations in `found`, refills the board, and then opens the locked doors that were hit. If
// nothing was found it only refills. False if nothing happened.
bool eliminateAllCryStalNodeInfos(pCombat& combat, Detection& found, bool overlaps = false);

// The eliminations alone, without a refill. The bot tries them on copies of the board.
class Pass {
public:
    Pass(pCombat& combat, Detection& found);
    std::vector<SubsetAction> actions() const;

    Cells cleared, generated;  // cells whose pieces were removed; cells in which specials were made
    std::vector<Hit> hits;

private:
    // The effect of the eliminations on one cell. If several runs or blasts reach the cell, only one of them counts.
    struct Fate {
        Piece piece;  // the cell's piece before the eliminations
        int8_t operation = PVEANIMATE_NONE, value = 0;
        int8_t target = NO_TARGET, colorDoor = 0, addedSteps = 0;
        bool hurtsBoss = false;
        int16_t holder = 0, trigger = -1;
        int score = 0;
    };
    Fate& hold(Cell cell, size_t subset);  // notes which run or blast has reached a cell first

    // What happens to the pieces (pass.cpp)
    void preConvertSubsetList(size_t index);
    void hitRoadPieces(Subset& subset, size_t index);
    void countPiece(Fate& fate);
    void clearPiece(Cell cell, Fate& fate);
    // What happens to the obstacles (damage.cpp)
    void updateBarriers(size_t index);
    void updateBarrierList(Cell cell, size_t index);
    void hitNeighbours(Cell cell, std::span<const Kind> order, size_t index);
    void updateRealBarrier(size_t index);
    bool breakCrystal(Cell cell, size_t index);
    void addBarrierInfo(Cell cell, int kind, size_t index);

    pCombat& combat;
    Detection& found;
    Cells held;
    std::array<Fate, CELL_COUNT> fates;
};

// ---- What happens to the obstacles (damage.cpp)

// Opens the cells below a freed cell that were kept empty, so that pieces can fall into them.
void processElementNone(pCombat& combat, Cell cell);

// ---- The refill after an elimination (refill.cpp)

// Lets pieces fall until none can. Lists the falls in `drops`, unless that is null. False if no piece fell.
bool FillElements(pCombat& combat, std::vector<Drop>* drops);
bool CheckIsToyCanCollect(const pCombat& combat, Cell cell);

// ---- The level's targets and score (targets.cpp)

// Adds to the count of the level's first target of this type. Returns the target's position, or `NO_TARGET`.
int pveRecorElementZ(pCombat& combat, int type, int count = 1);
void addScore(pCombat& combat, int points);

}  // namespace puzzle
