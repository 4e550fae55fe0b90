// The other players of the world, made from the server's seed: opponents, friends, neighbours in the rankings.
#pragma once

#include "heroes/card_record.h"

struct Stranger {
    int64_t id = 0;
    int place = 0;  // from 0, the weakest
    std::string name;
    int64_t face = 1, level = 1, vip = 0;
    int64_t stage = 1;     // the furthest of the stage run
    int64_t strength = 0;  // of his line-up
    int64_t score = 0;     // in the arena
    int64_t medals = 0;
    std::vector<CardRecord> heroes;  // who march
};

class Strangers {
public:
    static constexpr int COUNT = 500;
    static constexpr int64_t FIRST_ID = 80000000;

    explicit Strangers(uint64_t seed) : seed(seed) {}
    const Stranger& operator[](int place);
    const Stranger* withId(int64_t id);  // null for nobody
    // Whose arena score is nearest.
    int nearest(int64_t score) const;
    // How many stand above a score.
    int above(int64_t score) const;

private:
    uint64_t seed;
    std::map<int, Stranger> made;
};
