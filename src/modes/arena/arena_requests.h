// Requests of the arenas and rankings, and the slots that receive their answers.
#pragma once

#include "profile/basic_info.h"
#include "runtime/slot.h"

// ---- The town's arena, in which players fight for ranks. Its slots are filled while its screens are open
inline Slot<Value> GetPvpInfoCallBack, PVPReadyGoCallBack, PVPUploadCallBack, ResetPVPNextTimeCallBack, BuyPVPCallBack,
    GetPVPRankListCallBack, GetPVPRecordCallBack, GetPVPRewardCallBack, GetPVPScoreRewardCallBack;

using ArenaRanks = std::array<int64_t, 4>;
// The ranks of the four current opponents in ascending order; 0 for none.
ArenaRanks GetLocalRecommendRank();
// Asks for the opponents' data, or for new opponents if the player can't challenge all of them. With `onlyReturn`,
// returns the ranks instead of asking.
std::optional<ArenaRanks> GetPVPRecommend(bool onlyReturn = false);
void ResetPVPRecommend();  // asks for other opponents, for diamonds
enum ArenaReadyMode { ARENA_CHALLENGE = 1, ARENA_WORSHIP, ARENA_WORSHIP_ALL };
// Asks for a fight or worships a player. `target` is the opponent's rank, or the position of the player to worship: 1
// to 10 for the best players, 11 to 14 for the opponents. A fight also names the opponent's id, because somebody else
// may have taken the rank.
void PVPReadyGo(int64_t target, ArenaReadyMode mode, int64_t rival = 0);
void PVPUpload(Value result);
inline void ResetNextPVPTime() { GetBasicInfo().request("resetPVPTime"); }
inline void BuyPVPDayCount() { GetBasicInfo().request("buyPVP"); }
inline void GetPVPRankList() { GetBasicInfo().request("pvpRank"); }
inline void GetPVPRecord() { GetBasicInfo().request("pvpRecord"); }
inline void GetPVPReward(int64_t segment) { GetBasicInfo().request("pvpReward", segment); }
// Claims a reward for the day's score in the arena, by its row in the table; -1 claims all rewards that are due.
inline void GetPVPScoreReward(int64_t row) { GetBasicInfo().request("pvpScore", row); }

// ---- The main screen's arena, which ranks players by score, and the daily stage ranking. Each slot is called once,
// with the next answer
inline Slot<Value> GetSelfArenaRankCallback, GetArenaWorldRankCallback, GetOpponentCallback, ArenaReadyGoCallback,
    joinDailyMapRankCallback, getDailyMapRankCallback;
inline void getSelfArenaRank() { GetBasicInfo().request("getSelfArenaRank"); }
inline void getArenaWorldRank() { GetBasicInfo().request("getArenaWorldRank"); }
inline void getOpponent(bool paid) { GetBasicInfo().request("getArenaOpponent", paid); }
inline void arenaReadyGo(int64_t opponentId) { GetBasicInfo().request("arenaReadyGo", opponentId); }
inline void joinDailyMapRank() { GetBasicInfo().request("joinDailyMapRank"); }
inline void getDailyMapRank() { GetBasicInfo().request("getDailyMapRank"); }

// ---- The request for a part of any ranking
inline Slot<int64_t, Value> GetSimpleRankInfoCallBack;
inline void GetSimpleRankInfo(int64_t type, int64_t first, int64_t last) {
    GetBasicInfo().request("rankInfo", type, first, last);
}

// Chooses four opponents for a player of that rank among `count` players. Rank 0 stands for the last one. `roll`
// returns a random number from a range.
ArenaRanks chooseOpponents(int64_t rank, int64_t count, const std::function<int64_t(int64_t from, int64_t to)>& roll);
// True if a player of rank `own` can challenge another rank: one that `chooseOpponents` may offer, or one of the best
// ten if the player is among the best twenty.
bool canChallenge(int64_t own, int64_t rank);

void loadArenaRequests();
