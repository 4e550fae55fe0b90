// One pass of eliminations: the subsets take their pieces, set off the specials among them and hit the obstacles; what
// goes is counted and scored.
#pragma once

#include "puzzle/rules/subsets.h"

namespace puzzle {

// A whole wave: the pass, then the refill, then the locks that were hit open. With nothing found it only refills.
// False if nothing happened.
bool eliminateAllCryStalNodeInfos(pCombat& combat, Detection& found, bool overlaps = false);

// The pass by itself, which the bot tries on copies of the board.
class Pass {
public:
    Pass(pCombat& combat, Detection& found);
    std::vector<SubsetAction> actions() const;

    Cells cleared, generated;  // their pieces went; they became specials
    std::vector<Hit> hits;

private:
    // What happens in one cell. Of all subsets that reach it, one holds it.
    struct Fate {
        Piece piece;  // before the pass
        int8_t operation = PVEANIMATE_NONE, value = 0;
        int8_t target = NO_TARGET, colorDoor = 0, addedSteps = 0;
        bool hurtsBoss = false;
        int16_t holder = 0, trigger = -1;
        int score = 0;
    };
    Fate& hold(Cell cell, size_t subset);  // it stays with the subset that has it

    // pass.cpp
    void preConvertSubsetList(size_t index);
    void hitRoadPieces(Subset& subset, size_t index);
    void countPiece(Fate& fate);
    void clearPiece(Cell cell, Fate& fate);
    // damage.cpp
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

// ---- damage.cpp

// Lets pieces into the empty cells that lie below a cell that has been freed.
void processElementNone(pCombat& combat, Cell cell);

// ---- refill.cpp

// Lets pieces fall until none can, and lists the falls if asked. False if none fell.
bool FillElements(pCombat& combat, std::vector<Drop>* drops);
bool CheckIsToyCanCollect(const pCombat& combat, Cell cell);

// ---- targets.cpp

// Counts for the level's first target of that type, and gives its position or `NO_TARGET`.
int pveRecorElementZ(pCombat& combat, int type, int count = 1);
void addScore(pCombat& combat, int points);

}  // namespace puzzle
