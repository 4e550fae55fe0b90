// The lessons of `assets/data/puzzle/lessons.txt`: the pieces and refills that they fix, their steps, and the moves
// that these ask for. The head of that file explains each word.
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

// What a lesson shows at one time. The next step comes when the player has done what this one asks and the board rests.
struct LessonStep {
    enum Asks { Tap, Swipe, Press, Aim, Picture, Gift, Goal, Nothing } asks = Tap;
    enum Visit { Every, First, Again } visit = Every;
    std::string id;
    bool event = false;  // it also waits for the `Hook` of its number
    double delay = 0;

    Cell a, b;  // of a swipe; `a` also of an aim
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
        std::optional<Booster> booster;  // none: a swipe from `a` to `b`
        Cell a, b;
    };
    Script script;
    std::vector<Move> moves;  // none for a notice
    std::vector<LessonStep> steps;
    bool skippable = false, once = false, mirrored = false;
    int prop = 0;       // the slot of the prop that the entry popup gives away; the steps run only with it
    std::string offer;  // what the popup says of it
};

// By level. Every level with a lesson stands here, also where nothing is scripted.
const std::map<int64_t, Lesson>& puzzleLessons();

}  // namespace puzzle
