// The kinds of rankings, and the ids of the trials that have a ranking.
#pragma once

enum RankType {
    rankType_all,
    rankType_lv,
    rankType_strenth,
    rankType_pvp,
    rankType_union,
    rankType_fbStar,
    rankType_tower
};

constexpr std::array<int, 4> FBStartID{10000, 10001, 10002,
                                       10003};  // families of the town's trials; the last one is the mirror trial
constexpr struct { int min = 100001, max = 100039; } RankType_Instance;  // the ids of the town's trials
