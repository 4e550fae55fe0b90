// Rankings of the match-3 mode: the best players of a level or an activity, and the player who has come furthest.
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

// A level's ranking as the server has last told it, the best first, with the player's own latest score. None until the
// server has answered.
std::optional<std::vector<Ranked>> levelRanking(RankingKind kind, int64_t wayPoint);
void requestLevelRanking(RankingKind kind, int64_t wayPoint);

void RequestGetTopmapPlayer();
inline Slot<Value> GetGlobleTopMapPlayerCallback;

void RequestGetGlobleLastActRank(int64_t activity);
inline Slot<std::vector<Ranked>> getGlobleLastActRankCallback;

// Request three more rankings of an activity: this week's on the server, and this and last week's among friends.
void RequestGetGlobleActRank(int64_t activity);
void RequestGetFriendActRank(int64_t activity);
void RequestGetFriendLastActRank(int64_t activity);
inline Slot<std::vector<Ranked>> getGlobleActRankCallback, getFriendActRankCallback, getFriendLastActRankCallback;

void getGlobleMapRankLimitActivity(int64_t activity);
inline Slot<std::vector<Ranked>> getGlobleMapRankLimitActivityCallback;

void loadRankings();

}  // namespace puzzle
