// Eliminations that were found but not yet carried out. Each run, blast or single hit is a subset of the board's cells.
#pragma once

#include "puzzle/rules/combat.h"

namespace puzzle {

struct Subset {
    EliminationKind eoeType = EOEliminatType_3;
    Cell anchor, next;  // the cell where the special stands or is made; the cell of its swap partner
    int value = 0, nextValue = 0;
    bool isTrigger = false;  // true if another elimination has set off the special
    bool isWindBag = false;
    int eliminateStep = 1;  // multiplies the points; rises with each elimination of the same move
    double delayerTime = 0;
    Cells band;

    Cells list;       // cells whose pieces are removed or become specials
    Cells orignlist;  // all cells that the subset touches; their obstacles are hit
    struct Entry {
        int8_t operation = PVEANIMATE_NONE, value = 0;  // a `BoardOperation`; the value of the piece removed or made
    };
    std::array<Entry, CELL_COUNT> entries;

    Entry& operator[](Cell cell) { return entries[indexOf(cell)]; }
    const Entry& operator[](Cell cell) const { return entries[indexOf(cell)]; }
    void set(Cell cell, BoardOperation operation, int to) { (*this)[cell] = {int8_t(operation), int8_t(to)}; }
};

// All eliminations that happen together. A cell's piece belongs to the `list` of one of them at most.
struct Detection {
    std::vector<Subset> cacheTable;
    Cells claimed;
    Cells specialElement;  // the cells of special pieces that have been set off already

    // Adds a cell to a run or blast that is being built up. If another one has the cell already, decides which keeps
    // it.
    void InsertSubsetListInfo(Subset& subset, Cell cell, BoardOperation operation, int value);
    void add(const Subset& subset);
};

// ---- Finding runs of pieces (runs.cpp)

Cells cellsInRuns(const BoardState& board);
// Finds all runs on the board. Runs that cross become one subset. False if there are none.
bool EliminateElement(const BoardState& board, Detection& found);
// Finds the runs through two cells that were just swapped. Their special pieces are made in these cells.
bool findRunsAt(const BoardState& board, Cell a, Cell b, Detection& found);

// ---- Finding what special pieces clear (specials.cpp)

// Sets off the special piece in this cell: adds the cells that it clears. Returns false for a colour bomb that finds no
// colour to clear.
bool setOffSpecial(pCombat& combat, Detection& found, Cell cell, int value, bool isTrigger);
// True for two pieces that have an effect when they are swapped, even if no run results.
bool isSpecialPair(int value, int otherValue);
void findSpecialPair(pCombat& combat, Detection& found, Cell a, Cell b);
void getOneElements(const BoardState& board, Detection& found, Cell cell, bool fromWindBag = false);
void clearScreen5T5(const BoardState& board, Detection& found);

// ---- The player's swap (combat.cpp)

// Finds what the swap of two cells eliminates. False if it eliminates nothing.
bool EliminateElementChange(pCombat& combat, Detection& found, Cell a, Cell b);

}  // namespace puzzle
