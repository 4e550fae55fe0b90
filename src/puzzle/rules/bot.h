// A bot that plays match-3 levels, to tune and test them. It makes the swap whose first eliminations are worth most,
// and uses boosters only where a tutorial asks for one.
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
    bool playToTheEnd();  // plays the level to its end; true if the bot has won

    const Lesson* const lesson;
    pCombat game;
    int moves = 0;  // moves made, including the boosters that a tutorial asks for

private:
    pCombat trial;
    Dice ties;
};

}  // namespace puzzle
