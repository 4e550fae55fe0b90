// The two generators of a fight: one that decides and can be replayed, one for what only the eye sees.
#pragma once

// Its rounding in doubles is part of the sequence: an exact computation in whole numbers would draw others, and a
// replay would part from the fight that the server knows.
class BattleRandom {
public:
    void SRANDOM(double value) { x = value; }
    double state() const { return x; }
    // A whole number from `low` to `high`. An empty range gives 0 and draws nothing.
    int RANDOM(int low, int high);
    // One of so many, from 0, each as likely as the others; one draw. The rounding leaves the state's low bits 0, so
    // that `RANDOM(1, 2)` is nearly always 1.
    size_t pick(size_t count) { return size_t(RANDOM(0, 9999)) * count / 10000; }

private:
    double x = 0;
};

// From a generator of its own, which never touches the seeded one. An empty range gives 0.
int MathRandom(int low, int high);
