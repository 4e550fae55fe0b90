// The random numbers of a fight: a seeded generator decides the fight and can be replayed, another is for the eye only.
#pragma once

// The seeded generator. It calculates in doubles, and their rounding is part of the sequence. With exact integers the
// numbers would differ, and a replay wouldn't match the fight that the server knows.
class BattleRandom {
public:
    void SRANDOM(double value) { x = value; }
    double state() const { return x; }
    // A whole number from `low` to `high`. An empty range gives 0 and draws nothing.
    int RANDOM(int low, int high);
    // A number from 0 to `count` − 1, all equally likely, with one draw. `RANDOM` isn't fit for that: the rounding
    // leaves the state's low bits 0, so that `RANDOM(1, 2)` is nearly always 1.
    size_t pick(size_t count) { return size_t(RANDOM(0, 9999)) * count / 10000; }

private:
    double x = 0;
};

// A whole number from `low` to `high` that decides nothing, from the other generator. An empty range gives 0.
int MathRandom(int low, int high);
