// The match-3 lessons of `assets/data/puzzle/lessons.txt`: the board and new pieces that a lesson fixes, its steps, and
// the moves that the steps ask for. The head of that file explains its words.
#pragma once

#include "puzzle/rules/level.h"

namespace puzzle {

// The pieces that a tutorial fixes in its level instead of random ones. The level needs them when it is set up.
struct Script {
    std::vector<int> board;             // the pieces' values in the order of the cells' keys; may be empty
    ByColumn<std::vector<int>> queues;  // the first new pieces of each column, in their order
    int moves = 0;                      // the number of moves for which the queues are used
    // The road's first boss has 1 health, and the score is raised until it earns the reward coins.
    bool easyRoad = false;
};

// One step of a lesson. The next step comes when the player has done what this one asks, and the board is at rest.
struct LessonStep {
    enum Asks { Tap, Swipe, Press, Aim, Picture, Gift, Goal, Nothing } asks = Tap;
    enum Visit { Every, First, Again } visit = Every;
    std::string id;
    bool event = false;  // the step also waits for the `Hook` with its number
    double delay = 0;

    Cell a, b;  // the cells of a swipe; `a` is also the cell at which a booster is aimed
    int lent = 0, picture = 0;

    std::string text, caption;
    int place = 2;
    bool alone = false, mirrored = false, bright = false, hasty = false;

    Cells framed, lifted;
    bool liftsTopBar = false, liftsBooster = false, liftsRoad = false;
    std::vector<std::pair<Cell, int>> marks;
};

struct Lesson {
    struct Move {
        std::optional<Booster> booster;  // the booster to use; if there is none, the move is a swipe from `a` to `b`
        Cell a, b;
    };
    Script script;
    std::vector<Move> moves;  // the moves that the lesson asks for; empty if it only shows texts
    std::vector<LessonStep> steps;
    bool skippable = false, once = false, mirrored = false;
    int prop = 0;       // the number of the item that the tutorial gives away before the level; its steps need the item
    std::string offer;  // the text that offers this item
};

// Returns the tutorials of all levels, by level.
const std::map<int64_t, Lesson>& puzzleLessons();

}  // namespace puzzle
