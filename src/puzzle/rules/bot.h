// A greedy player, by whom the levels are tuned and tested. It sees no further than the first pass of a swap, and
// uses boosters only where a lesson asks for one.
#pragma once

#include "puzzle/rules/hints.h"

namespace puzzle {

class Bot {
public:
    static constexpr int SECONDS_A_MOVE = 3;

    Bot(const Level& level, uint64_t seed);

    bool isPlaying() const { return game.outcome == Outcome::Playing; }
    Lesson::Move choose();
    void play(const Lesson::Move& move);
    bool playToTheEnd();  // true if it has won

    const Lesson* const lesson;
    pCombat game;
    int moves = 0;  // the lesson's boosters included

private:
    pCombat trial;
    Dice ties;
};

}  // namespace puzzle
