// What the puzzle mode asks the server: its map, its daily rewards and passes, its store. The server settles every
// price and reward, and the records change with its answer.
#pragma once

#include "host/device.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"

namespace puzzle {

// ---- The map
enum MapUnlockWay { UNLOCK_MAP_STAR = 1, UNLOCK_MAP_GOLD, UNLOCK_MAP_FRIEND, UNLOCK_MAP_FRIEND_RE };
inline Slot<int64_t, Value> unlockMapCallback;  // once
inline Slot<Value> jumpMapCallBack, buyJumpNumCallBack, starsRewardCallback;

// `friends` are those that UNLOCK_MAP_FRIEND_RE asks for help; `gift` are the goods that come with the gate.
inline void UnlockMap(int64_t map, MapUnlockWay way, const Value& friends = Value::array(), int64_t gift = 0) {
    GetBasicInfo().request("MapUnlock", map, way, friends, gameTime(), gift, TARGET_PLATFORM());
}
inline void startJumper() { GetBasicInfo().request("JumpMap", gameTime()); }
inline void startBuyJumpNum(int count) { GetBasicInfo().request("BuyJumpNum", count, gameTime()); }  // 3 or 5
inline void sendStarsRewardRequest() { GetBasicInfo().request("StarsReward"); }

// ---- Every day
inline Slot<int64_t, Value> dailyCallback;  // with the numbers of the signed days that were rewarded
inline Slot<Value> DailyRewardCallBack;

inline void sendDailyRequest() { GetBasicInfo().request("DailyWork"); }
inline void sendDailyFixRequest() { GetBasicInfo().request("DailyWorkFix"); }  // the first missed day
inline void addTodayPlayTimes() { GetBasicInfo().sendServer("PlayTimes", gameTime()); }
inline void getTodayDailyReward(int64_t roll) { GetBasicInfo().request("TodayReward", roll, gameTime()); }

// ---- Passes and awards
inline Slot<int64_t, Value> getVIP0RewardCallback, getVIP1RewardCallback, getVIP2RewardCallback;
inline Slot<Value> buyVIP2Callback, buyReliveTimesCallback;

inline void GetVIP0Reward() { GetBasicInfo().request("GetVIP0Reward", gameTime()); }
inline void GetVIP1Reward() { GetBasicInfo().request("GetVIP1Reward", gameTime()); }
inline void GetVIP2Reward() { GetBasicInfo().request("GetVIP2Reward", gameTime()); }
inline void BuyVIP2() { GetBasicInfo().request("BuyVIP2", TARGET_PLATFORM()); }
inline void BuyVIP2UseGold() { GetBasicInfo().request("BuyVIP2UseGold", gameTime()); }
inline void GetachieveAward(int64_t achievement) { GetBasicInfo().request("GetachieveAward", achievement, gameTime()); }
inline void WeXinAward() { GetBasicInfo().request("WeXinAward"); }
inline void buyReliveTimes() { GetBasicInfo().request("buyReliveTimes"); }

// ---- The store
enum StoreKind { STORE_MONEY = 2, STORE_GOLD };  // coins for diamonds, diamonds
inline Slot<Value> storeBuyCallback;

// `order` and `channel` belong to a payment that was made outside.
inline void sendStoreBuyRequest(StoreKind kind, int64_t index, const std::string& order = "",
                                const Value& channel = "") {
    GetBasicInfo().request("StoreBuy", kind, index, gameTime(), order, TARGET_PLATFORM(), channel);
}
void sendAppStoreVertify(const std::string& receipt);

void loadPuzzleRequests();

}  // namespace puzzle
