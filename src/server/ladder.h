// The ladder of ranks in the town's arena. Simulated players hold the first 10000 ranks, and real ones enter behind
// them. The world stores only the ranks that have changed hands.
#pragma once

#include "server/server.h"

int64_t ladderLength(Server& server);
// Returns the player who holds a rank, with the line-up that defends it. Null if the ladder has no such rank.
ProfilePtr ladderHolder(Server& server, int64_t rank);
// Returns who holds a rank: a real player's id, or the negated first rank of a simulated player. Players keep their
// seat when their rank changes.
int64_t ladderSeat(Server& server, int64_t rank);
int64_t ladderRankOf(Server& server, int64_t seat);      // returns the rank that a seat's player holds now
void enterLadder(Server& server, ServerPlayer& player);  // gives the player the arena's last rank if they have none
void swapLadderRanks(Server& server, int64_t one, int64_t other);
// Returns the rank with which a player began a game day, one of the last seven. 0 if they had no rank then.
int64_t ladderRankOn(const ServerPlayer& player, int64_t day);

void countWorship(Server& server, int64_t playerId);
Value ladderSummary(Server& server, const PlayerProfile& profile);

// Adds a fight to the list of the player's last fights in the town's arena, which begins with the oldest one. Each
// entry holds all that a replay needs.
void noteLadderFight(ServerPlayer& player, const Value& record);
Value ladderFights(const ServerPlayer& player);
