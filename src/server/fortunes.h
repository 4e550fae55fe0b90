// Computes the progress of simulated players. All of it follows from the world's seed and the day, so that nothing has
// to be stored.
#pragma once

class Server;

// The activities in which a simulated player has better and worse days.
enum Luck { LUCK_OF_LIFE, LUCK_WITH_PIECES, LUCK_IN_ARENA, LUCK_WITH_BOSS, LUCK_IN_RACE, LUCK_IN_UNION };
// Returns a random number from 0 to 1. It is always the same for the same player and occasion, such as a day.
double luckOf(uint64_t seed, int place, Luck in, int64_t occasion);
double luckOf(Server& server, int place, Luck in, int64_t occasion);

// Returns the furthest stage that a simulated player has reached by a day or a time. Days are counted from 0 since the
// world began. The rest of the player's profile is computed from this stage.
int64_t stageReached(uint64_t seed, int place, int64_t day);
int64_t stageReached(Server& server, int place, int64_t time);

// ---- The arena by score. In each grade, the best players of a season rise and the last ones fall

struct SeasonStanding {
    int64_t grade = 4;    // the player's grade; 1 is the best
    int64_t carried = 0;  // the score with which the player began the season: half of the last one
    int64_t gain = 0;     // arena points that the player has won in this season
    int64_t before = 0;   // arena points from all earlier seasons

    int64_t endScore() const { return carried + gain; }
};
// Returns the arena results of all simulated players in one season. The season is given by its number, counted from 0
// since the world began, or by a time within it. The result of the weakest player comes first.
std::vector<SeasonStanding> arenaSeason(uint64_t seed, int64_t season);
const std::vector<SeasonStanding>& arenaSeason(Server& server, int64_t time);
