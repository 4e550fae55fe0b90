// The random numbers of a fight. A seeded generator decides the fight, so that a replay ends the same. Another
// generator serves all other purposes.
#pragma once

// The seeded generator. It calculates in doubles, and their rounding is part of the sequence. With exact integers the
// numbers would differ, and a replay wouldn't match the fight that the server knows.
class BattleRandom {
public:
    void SRANDOM(double value) { x = value; }
    double state() const { return x; }
    // Returns a random whole number from `low` to `high`. An empty range gives 0 and draws nothing.
    int RANDOM(int low, int high);
    // Returns a random number from 0 to `count` − 1, all equally likely, with one draw. `RANDOM` isn't fit for that:
    // the rounding leaves the state's low bits 0, so that `RANDOM(1, 2)` is nearly always 1.
    size_t pick(size_t count) { return size_t(RANDOM(0, 9999)) * count / 10000; }

private:
    double x = 0;
};

// Returns a random whole number from `low` to `high` without the fight's seeded generator. An empty range gives 0.
int MathRandom(int low, int high);
