// The two generators of a fight: one that decides and can be replayed, one for what only the eye sees.
#pragma once

// Its rounding in doubles is part of the sequence: an exact computation in whole numbers would draw others, and a replay
// would part from the fight that the server knows.
class BattleRandom {
public:
    void seed(double value) { x = value; }
    double state() const { return x; }
    // A whole number from `low` to `high`. An empty range gives 0 and draws nothing.
    int draw(int low, int high);

private:
    double x = 0;
};

// From a generator of its own, which never touches the seeded one. An empty range gives 0.
int MathRandom(int low, int high);
