// How the simulated players fare. All of it follows from the world's seed and the day, so nothing is kept for those
// whom nobody looks at.
#pragma once

class Server;

// What a simulated player has better and worse days in.
enum Luck { LUCK_OF_LIFE, LUCK_WITH_PIECES, LUCK_IN_ARENA, LUCK_WITH_BOSS, LUCK_IN_RACE, LUCK_IN_UNION };
// From 0 to 1, the same whenever one asks for the same player and occasion, such as a day.
double luckOf(uint64_t seed, int place, Luck in, int64_t occasion);
double luckOf(Server& server, int place, Luck in, int64_t occasion);

// His furthest stage on a day of the world, from 0, or on the game day of that moment. His whole profile follows from
// it.
int64_t stageReached(uint64_t seed, int place, int64_t day);
int64_t stageReached(Server& server, int place, int64_t time);

// ---- The arena by score, from season to season: zeal comes and goes, the best of a grade rise, the last ones fall

struct SeasonStanding {
    int64_t grade = 4;    // 1 the best
    int64_t carried = 0;  // half of the last season's score
    int64_t gain = 0;     // what this season brings
    int64_t before = 0;   // what all earlier ones have brought

    int64_t endScore() const { return carried + gain; }
};
// By place, in the world's nth season, from 0, or in the season of that moment.
std::vector<SeasonStanding> arenaSeason(uint64_t seed, int64_t season);
const std::vector<SeasonStanding>& arenaSeason(Server& server, int64_t time);
