// The older arena's ladder. Its first 10000 places follow from the simulated players, and real ones enter behind them;
// the world keeps only the places that have changed hands.
#pragma once

#include "server/server.h"

int64_t ladderLength(Server& server);
// Who holds a rank, with the line-up that defends it. Null outside the ladder.
ProfilePtr ladderHolder(Server& server, int64_t rank);
void enterLadder(Server& server, ServerPlayer& player);  // as the last, unless he has a rank
void swapLadderRanks(Server& server, int64_t one, int64_t other);
// With which a player has begun that game day, one of the last seven; 0 if he wasn't in the ladder yet.
int64_t ladderRankOn(const ServerPlayer& player, int64_t day);

void countWorship(Server& server, int64_t playerId);
Value ladderSummary(Server& server, const PlayerProfile& profile);

// The older arena's last fights, oldest first, with all that a replay needs.
void noteLadderFight(ServerPlayer& player, const Value& record);
Value ladderFights(const ServerPlayer& player);
