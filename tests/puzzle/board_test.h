// A match-3 board for tests of the rules. Nothing happens on it except what a test sets up.
#pragma once

#include <gtest/gtest.h>

#include "puzzle/rules/chain.h"
#include "puzzle/rules/level_text.h"

namespace puzzle {

using CellKeys = std::vector<int>;
inline CellKeys keysOf(Cells cells) {
    CellKeys keys;
    for (Cell cell : cells) keys.push_back(keyOf(cell));
    return keys;
}

// A board without runs, which are rows of at least three equal pieces. Odd columns hold the colours 3 and 4 in turn,
// even columns 5 and 6, and new pieces follow the same pattern, so falls make no runs either. The colours 1 and 2 are
// left to the test. A colour bomb at 88 keeps a swap possible, so that the board isn't reshuffled.
struct TestBoard {
    Level level;
    Script script{.moves = 100};
    pCombat game;
    std::vector<Beat> beats;

    // `lines` describes the level; semicolons separate its lines.
    explicit TestBoard(std::string lines) : level(read(std::move(lines))), game(level, 1, &script) {
        for (int col = 1; col <= pMaxCol; ++col)
            for (int i = 1; i < 100; ++i) script.queues[size_t(col)].push_back(background({i, col}));
        game.beats = &beats;
    }
    TestBoard(const TestBoard&) = delete;

    Square& operator[](int key) { return game[getRowCol(key)]; }
    int value(int key) const { return game.valueAt(getRowCol(key)); }
    CellKeys with(int kind) const { return keysOf(game.cellsWith(kind)); }
    int counted(size_t target = 0) const { return game.pCRecords.at(target).Index; }

    Outcome swap(int a, int b) { return game.swap(getRowCol(a), getRowCol(b)); }
    Outcome use(Booster booster, int a = 0, int b = 0) { return game.use(booster, getRowCol(a), getRowCol(b)); }
    // Acts as if the player had made moves elsewhere on the board.
    void passMoves(int count = 1) {
        while (count-- > 0) {
            game.move = {};
            ++game.step;
            animationActionEnd(game);
        }
    }

    template <class Happened>
    std::vector<Happened> told() const {
        std::vector<Happened> events;
        for (const Beat& beat : beats)
            if (auto* event = std::get_if<Happened>(&beat.event)) events.push_back(*event);
        return events;
    }

private:
    static int background(Cell cell) { return (cell.col % 2 ? 3 : 5) + cell.row % 2; }

    static Level read(std::string lines) {
        std::ranges::replace(lines, ';', '\n');
        std::string text = "1\ttest\nsteps 30\ncolours 4 always 3 4 5 6\n" + lines + "\n";
        auto says = [&](const char* word) { return lines.find(word) != std::string::npos; };
        if (!says("goal") && !says("score") && !says("toys") && !says("cargos") && !says("lights"))
            text += "goal 1*999\n";
        if (!says("board"))
            text += "board\n" +
                    std::string("........\n........\n........\n........\n........\n........\n........\n........\n");
        Level level = readLevels(text, "test").at(1);
        if (says("time")) level.gateStep = 0;
        for (Cell cell : ALL_CELLS) {
            Square& square = level.rows[size_t(pMaxRow - cell.row)][size_t(cell.col - 1)];
            const bool vacant = square.hasAny(HOLDS_NO_PIECE | kinds(pTYPE_Locked_Door, pType_Barrier_CNFill));
            if (!square.piece && (!vacant || square.piece.subType))
                square.piece.iconIndex = int8_t(keyOf(cell) == 88 ? TYPE_ELEMINATE_5 : background(cell));
        }
        return level;
    }
};

}  // namespace puzzle
