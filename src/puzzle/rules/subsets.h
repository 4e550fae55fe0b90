// Eliminations are written down before anything changes: each run, blast or single hit as a subset of cells.
#pragma once

#include "puzzle/rules/combat.h"

namespace puzzle {

struct Subset {
    EliminationKind eoeType = EOEliminatType_3;
    Cell anchor, next;  // where the special stands or is made; its partner
    int value = 0, nextValue = 0;
    bool isTrigger = false;  // another elimination has set it off
    bool isWindBag = false;
    int eliminateStep = 1;  // multiplies its points; the pass numbers it
    double delayerTime = 0;
    Cells band;

    Cells list;       // their pieces go, or become specials
    Cells orignlist;  // all that it touches: their obstacles are hit
    struct Entry {
        int8_t operation = PVEANIMATE_NONE, value = 0;  // a `BoardOperation`; the piece that goes or is made
    };
    std::array<Entry, CELL_COUNT> entries;

    Entry& operator[](Cell cell) { return entries[indexOf(cell)]; }
    const Entry& operator[](Cell cell) const { return entries[indexOf(cell)]; }
    void set(Cell cell, BoardOperation operation, int to) { (*this)[cell] = {int8_t(operation), int8_t(to)}; }
};

// The subsets of one pass. A cell stands in the `list` of one of them at most.
struct Detection {
    std::vector<Subset> cacheTable;
    Cells claimed;
    Cells specialElement;  // specials that already go off

    // Enters a cell into a subset that isn't in the table yet, and settles who keeps it if another has it.
    void InsertSubsetListInfo(Subset& subset, Cell cell, BoardOperation operation, int value);
    void add(const Subset& subset);
};

// ---- runs.cpp

Cells cellsInRuns(const BoardState& board);
// Notes every run on the board, crossing ones as one shape.
bool EliminateElement(const BoardState& board, Detection& found);
// Notes the runs through two cells that have just been swapped; their specials are made there.
bool findRunsAt(const BoardState& board, Cell a, Cell b, Detection& found);

// ---- specials.cpp

// The blast of a special of that value at the cell. False for a colour bomb that finds no colour.
bool setOffSpecial(pCombat& combat, Detection& found, Cell cell, int value, bool isTrigger);
// Two pieces that do something together when swapped, without a run.
bool isSpecialPair(int value, int otherValue);
void findSpecialPair(pCombat& combat, Detection& found, Cell a, Cell b);
void getOneElements(const BoardState& board, Detection& found, Cell cell, bool fromWindBag = false);
void clearScreen5T5(const BoardState& board, Detection& found);

// ---- combat.cpp

// What two cells that have just been swapped eliminate.
bool EliminateElementChange(pCombat& combat, Detection& found, Cell a, Cell b);

}  // namespace puzzle
