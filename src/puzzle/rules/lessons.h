// What the lessons fix on the board, from `assets/data/puzzle/lessons.txt`: pieces, refills and the moves that they ask
// for.
#pragma once

#include "puzzle/rules/level.h"

namespace puzzle {

// Goes into a level before it is set up.
struct Script {
    std::vector<int> board;             // the values of all cells in the order of their keys, or none
    ByColumn<std::vector<int>> queues;  // new pieces in the order in which they drop; then they are drawn again
    int moves = 0;                      // how many moves the queues feed
    bool easyRoad = false;              // the first boss has 1 blood, and the score is topped up to earn the coins
};

struct Lesson {
    struct Move {
        std::optional<Booster> booster;  // none: a swipe from `a` to `b`
        Cell a, b;
    };
    Script script;
    std::vector<Move> moves;  // none for a notice
};

// By level. Every level with a lesson stands here, also where nothing is scripted.
const std::map<int64_t, Lesson>& puzzleLessons();

}  // namespace puzzle
