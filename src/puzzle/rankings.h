// Who is best on a level, and who has come furthest. A level's ranking is asked for once a login.
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

namespace puzzle {

struct Ranked {
    int64_t id = 0, score = 0;
    std::string name;
    int64_t face = 1, vip = 0;
};
enum RankingKind { AMONG_FRIENDS = 1, ON_THE_SERVER };

// The best first, with the player's own score as it is now. None while the server's answer hasn't come.
std::optional<std::vector<Ranked>> levelRanking(RankingKind kind, int64_t wayPoint);
void requestLevelRanking(RankingKind kind, int64_t wayPoint);  // unless it is there

void RequestGetTopmapPlayer();
inline Slot<Value> GetGlobleTopMapPlayerCallback;

void RequestGetGlobleLastActRank(int64_t activity);
inline Slot<std::vector<Ranked>> getGlobleLastActRankCallback;

// The other rankings of an activity: this week's on the server, and the friends' of both weeks.
void RequestGetGlobleActRank(int64_t activity);
void RequestGetFriendActRank(int64_t activity);
void RequestGetFriendLastActRank(int64_t activity);
inline Slot<std::vector<Ranked>> getGlobleActRankCallback, getFriendActRankCallback, getFriendLastActRankCallback;

void getGlobleMapRankLimitActivity(int64_t activity);
inline Slot<std::vector<Ranked>> getGlobleMapRankLimitActivityCallback;

void loadRankings();

}  // namespace puzzle
