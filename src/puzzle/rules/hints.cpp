#include "puzzle/rules/hints.h"

#include "puzzle/rules/cells.h"
#include "puzzle/rules/pass.h"
#include "puzzle/rules/subsets.h"

namespace puzzle {

namespace {

// The colours of all cells by their keys, surrounded by zeros so that loops needn't look for the board's edge.
class ColourGrid {
public:
    explicit ColourGrid(const BoardState& board) {
        for (Cell cell : ALL_CELLS) colours[size_t(keyOf(cell))] = int8_t(runColour(board[cell]));
    }

    // Puts the run that the piece in `from` would make in `to` into the hint, if it is longer than the one there.
    void tryIn(Cell from, Cell to, Hint& hint) const {
        const int source = keyOf(from), target = keyOf(to), colour = colours[size_t(source)];
        if (!colour) return;
        for (int stride : {1, 10}) {
            int low = target, high = target;
            while (low - stride != source && colours[size_t(low - stride)] == colour) low -= stride;
            while (high + stride != source && colours[size_t(high + stride)] == colour) high += stride;
            if (high - low < std::max(2, hint.cells.count()) * stride) continue;
            hint.cells = {};
            for (int key = low; key <= high; key += stride) hint.cells.add(key == target ? from : getRowCol(key));
            const int length = hint.cells.count();
            hint.kind = length >= 5 ? EOEliminatType_5 : length == 4 ? EOEliminatType_4_ROW : EOEliminatType_3;
        }
    }

private:
    std::array<int8_t, 100> colours{};
};

// Calls `take` for each possible swap, until it returns false.
template <class Take>
void forEachSwap(const BoardState& board, Take take) {
    const ColourGrid grid(board);
    const Cells movable = board.where(isMovable);
    for (Cell a : movable)
        for (Cell b : {shifted(a, 0, 1), shifted(a, 1, 0)}) {
            if (!movable.has(b)) continue;
            Hint hint{a, b};
            if (isSpecialPair(board.valueAt(a), board.valueAt(b))) {
                hint.kind = EOEliminatType_5_SUPER;
                hint.cells.add(a);
                hint.cells.add(b);
            } else {
                grid.tryIn(a, b, hint);
                grid.tryIn(b, a, hint);
            }
            if (hint.cells && !fenceBetween(board, a, b) && !take(hint)) return;
        }
}

constexpr int WORTH_OF_PROGRESS = 10, WORTH_OF_A_SPECIAL = 5;

// Counts how far eliminations bring the level's goals nearer without completing one: obstacles that lose a layer, newly
// lit lights, cleared cells under a toy.
int stepsOnTheWay(const pCombat& before, const Pass& pass) {
    int steps = 0;
    for (const Hit& hit : pass.hits) {
        const int kind = hit.barrier.value, target = before.targetOf(kind);
        if (kind == pTYPE_Element_Light) steps += !before[hit.cell].find(kind)->state;
        else steps += hit.target == NO_TARGET && target != NO_TARGET && before.pCRecords[size_t(target)].missing();
    }
    if (before.level->mode == PVEPlayModelToy)
        for (Cell toy : before.toys()) steps += (pass.cleared & area({1, toy.col}, toy)).count();
    return steps;
}

constexpr int SHUFFLES = 1000, MENDS_OF_A_SHUFFLE = 40;

}  // namespace

std::vector<Hint> possibleSwaps(const BoardState& board) {
    std::vector<Hint> hints;
    hints.reserve(24);
    forEachSwap(board, [&](const Hint& hint) {
        hints.push_back(hint);
        return true;
    });
    return hints;
}

bool hasMove(const BoardState& board) {
    bool any = false;
    forEachSwap(board, [&](const Hint&) {
        any = true;
        return false;
    });
    return any;
}

int worthOf(const Hint& swap, const pCombat& game, pCombat& trial) {
    static_cast<BoardState&>(trial) = game;
    trial.move = {};
    trial.changeElement(swap.a, swap.b);
    Detection found;
    EliminateElementChange(trial, found, swap.a, swap.b);
    // If the goal is to swap a colour bomb with a stripe, the bomb isn't spent on a plain piece.
    if (found.cacheTable[0].eoeType == EOEliminatType_5_SUPER && game.targetOf(pTYPE_EOEliminatType4T5) != NO_TARGET)
        return 0;
    const Pass pass(trial, found);
    int steps = stepsOnTheWay(game, pass);
    for (size_t i = 0; i < game.pCRecords.size(); ++i)
        steps += game.pCRecords[i].missing() - trial.pCRecords[i].missing();
    return WORTH_OF_PROGRESS * steps + WORTH_OF_A_SPECIAL * pass.generated.count() + pass.cleared.count();
}

std::vector<Hint> FindOne(const pCombat& game) {
    pCombat trial = game;
    trial.beats = nullptr;
    std::vector<Hint> hints = possibleSwaps(game);
    for (Hint& hint : hints)
        if (hint.kind != EOEliminatType_5_SUPER) hint.worth = worthOf(hint, game, trial);
    std::ranges::stable_sort(hints, std::greater{}, [](const Hint& hint) { return std::pair(hint.kind, hint.worth); });
    const auto pairs = std::ranges::count(hints, EOEliminatType_5_SUPER, &Hint::kind);
    if (pairs > 1) hints.erase(hints.begin() + 1, hints.begin() + pairs);
    return hints;
}

bool resetArray(pCombat& combat, bool byBooster) {
    std::vector<Shift> shifts;  // for each cell `to`, the old cell `from` of the piece that stands there now
    for (Cell cell : combat.where([](const Square& at) { return isBare(at) && !isFrozen(at) && !at.piece.isDisguise; }))
        shifts.push_back({cell, cell});
    if (shifts.size() < 2) return false;

    const auto before = combat.squares;
    auto exchange = [&](Shift& one, Shift& other) {
        combat.changeElement(one.to, other.to);
        std::swap(one.from, other.from);
    };
    auto anyOf = [&](size_t count) -> Shift& { return shifts[size_t(combat.dice.below(int(count)))]; };
    for (int attempt = 0; attempt < SHUFFLES; ++attempt) {
        for (size_t i = shifts.size() - 1; i > 0; --i) exchange(shifts[i], anyOf(i + 1));
        // With few colours hardly any shuffle is right at once, so its faulty cells are exchanged again.
        for (int mend = 0; mend < MENDS_OF_A_SHUFFLE; ++mend) {
            Cells wrong = cellsInRuns(combat);
            for (const Shift& shift : shifts)
                if (shift.from == shift.to) wrong.add(shift.to);
            if (!wrong && !hasMove(combat)) break;
            if (!wrong) {
                combat.tell(Reshuffled{shifts, byBooster});
                return true;
            }
            const Cell cell = combat.dice.among(wrong);
            if (auto shift = std::ranges::find(shifts, cell, &Shift::to); shift != shifts.end())
                exchange(*shift, anyOf(shifts.size()));
        }
    }
    combat.squares = before;
    return false;
}

}  // namespace puzzle
