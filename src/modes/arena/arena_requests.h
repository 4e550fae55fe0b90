// What the arenas and rankings ask the server, and the slots in which their screens wait for the answers.
#pragma once

#include "profile/basic_info.h"
#include "runtime/slot.h"

// ---- The arena of ranks. Its slots stay with their screens.
inline Slot<Value> GetPvpInfoCallBack, PVPReadyGoCallBack, PVPUploadCallBack, ResetPVPNextTimeCallBack, BuyPVPCallBack,
    GetPVPRankListCallBack, GetPVPRecordCallBack, GetPVPRewardCallBack, GetPVPScoreRewardCallBack;

using ArenaRanks = std::array<int64_t, 4>;
// The four opponents that wait: their ranks, ascending; 0 for none.
ArenaRanks GetLocalRecommendRank();
// Asks for their rows, or for new opponents where any is missing. With `onlyReturn` the ranks are given back instead.
std::optional<ArenaRanks> GetPVPRecommend(bool onlyReturn = false);
void ResetPVPRecommend();  // other opponents, for diamonds
enum ArenaReadyMode { ARENA_CHALLENGE = 1, ARENA_WORSHIP, ARENA_WORSHIP_ALL };
// `target` is the opponent's rank, or the place in the list to worship: 1 to 10 the best players, 11 to 14 the
// opponents.
void PVPReadyGo(int64_t target, ArenaReadyMode mode);
void PVPUpload(Value result);
inline void ResetNextPVPTime() { GetBasicInfo().request("resetPVPTime"); }
inline void BuyPVPDayCount() { GetBasicInfo().request("buyPVP"); }
inline void GetPVPRankList() { GetBasicInfo().request("pvpRank"); }
inline void GetPVPRecord() { GetBasicInfo().request("pvpRecord"); }
inline void GetPVPReward(int64_t segment) { GetBasicInfo().request("pvpReward", segment); }
inline void GetPVPScoreReward(int64_t row) { GetBasicInfo().request("pvpScore", row); }  // -1 for all that are due

// ---- The arena by score, and the day's ranking of stages. Each slot serves one answer.
inline Slot<Value> GetSelfArenaRankCallback, GetArenaWorldRankCallback, GetOpponentCallback, ArenaReadyGoCallback,
    joinDailyMapRankCallback, getDailyMapRankCallback;
inline void getSelfArenaRank() { GetBasicInfo().request("getSelfArenaRank"); }
inline void getArenaWorldRank() { GetBasicInfo().request("getArenaWorldRank"); }
inline void getOpponent(bool paid) { GetBasicInfo().request("getArenaOpponent", paid); }
inline void arenaReadyGo(int64_t opponentId) { GetBasicInfo().request("arenaReadyGo", opponentId); }
inline void joinDailyMapRank() { GetBasicInfo().request("joinDailyMapRank"); }
inline void getDailyMapRank() { GetBasicInfo().request("getDailyMapRank"); }

// ---- All rankings
inline Slot<int64_t, Value> GetSimpleRankInfoCallBack;
inline void GetSimpleRankInfo(int64_t type, int64_t first, int64_t last) {
    GetBasicInfo().request("rankInfo", type, first, last);
}

// Four opponents for a player of that rank among so many; rank 0 stands for the last. `roll` gives a number from the
// range.
ArenaRanks chooseOpponents(int64_t rank, int64_t count, const std::function<int64_t(int64_t from, int64_t to)>& roll);

void loadArenaRequests();
