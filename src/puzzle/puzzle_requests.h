// The match-3 mode's requests to the server: for the map, daily rewards, VIP passes and the store. The server decides
// every price and reward, and its answer changes the records.
#pragma once

#include "host/device.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"

namespace puzzle {

// ---- Requests of the map
enum MapUnlockWay { UNLOCK_MAP_STAR = 1, UNLOCK_MAP_GOLD, UNLOCK_MAP_FRIEND, UNLOCK_MAP_FRIEND_RE };
inline Slot<int64_t, Value> unlockMapCallback;
inline Slot<Value> jumpMapCallBack, buyJumpNumCallBack, starsRewardCallback;

// Asks the server to open the gate behind a level. UNLOCK_MAP_FRIEND_RE asks `friends` for help. The server draws the
// gift that comes with a gate.
void UnlockMap(int64_t map, MapUnlockWay way, const Value& friends = Value::array());
inline void startJumper() { GetBasicInfo().request("JumpMap", gameTime()); }
// Buys the right to skip more levels. `count` is the number of skips, 3 or 5.
inline void startBuyJumpNum(int count) { GetBasicInfo().request("BuyJumpNum", count, gameTime()); }
inline void sendStarsRewardRequest() { GetBasicInfo().request("StarsReward"); }

// ---- Daily rewards and missions
inline Slot<Value> DailyRewardCallBack;

inline void addTodayPlayTimes() { GetBasicInfo().sendServer("PlayTimes", gameTime()); }
inline void getTodayDailyReward() { GetBasicInfo().request("TodayReward"); }
// Fetch today's mission and today's plays of the activities. The server creates their records once a day.
inline void getTodayDailyMission() { GetBasicInfo().sendServer("DailyMission"); }
inline void getActivityPlays() { GetBasicInfo().sendServer("GetActivityPlays"); }

// ---- Requests for VIP passes and awards
inline Slot<int64_t, Value> getVIP0RewardCallback, getVIP1RewardCallback, getVIP2RewardCallback;
inline Slot<Value> buyVIP2Callback, buyReliveTimesCallback;

inline void GetVIP0Reward() { GetBasicInfo().request("GetVIP0Reward", gameTime()); }
inline void GetVIP1Reward() { GetBasicInfo().request("GetVIP1Reward", gameTime()); }
inline void GetVIP2Reward() { GetBasicInfo().request("GetVIP2Reward", gameTime()); }
inline void BuyVIP2() { GetBasicInfo().request("BuyVIP2", TARGET_PLATFORM()); }
inline void BuyVIP2UseGold() { GetBasicInfo().request("BuyVIP2UseGold", gameTime()); }
inline void GetachieveAward(int64_t achievement) { GetBasicInfo().request("GetachieveAward", achievement, gameTime()); }
inline void WeXinAward() { GetBasicInfo().request("WeXinAward"); }
inline Slot<Value> firstChangeCallback, activityTierCallback;
inline void SendGetFirstChargeGift(int64_t row) { GetBasicInfo().request("FirstCharge", row); }
inline void getActivityTier(int64_t level, int ladder) { GetBasicInfo().request("GetActivityTier", level, ladder); }
inline Slot<Value> GetChampionInfoCallback, SendChampionFlowerCallback;
inline void GetChampionInfo() { GetBasicInfo().sendServer("GetChampionInfo"); }
inline void SendChampionFlower() { GetBasicInfo().request("SendChampionFlower"); }
inline Slot<Value> SendChampionWordsCallback;
inline void SendChampionWords(const std::string& words) { GetBasicInfo().request("SendChampionWords", words); }
// Claims two more plays of an activity, which were paid for.
inline void addPlayTime(int64_t level) { GetBasicInfo().request("addPlayTime", level); }
inline void buyReliveTimes() { GetBasicInfo().request("buyReliveTimes"); }

// ---- Requests of the store
enum StoreKind { STORE_MONEY = 2, STORE_GOLD, MALL_STAMINA };  // what the store sells: coins, diamonds, full energy
inline Slot<Value> storeBuyCallback;

// Buys something in the store. `order` and `channel` belong to a payment that was made outside the game.
inline void sendStoreBuyRequest(StoreKind kind, int64_t index, const std::string& order = "",
                                const Value& channel = "") {
    GetBasicInfo().request("StoreBuy", kind, index, gameTime(), order, TARGET_PLATFORM(), channel);
}

// Claims full energy that was paid for with money.
inline void claimPaidRefill() { GetBasicInfo().request("BuyStamina", gameTime(), TARGET_PLATFORM(), true); }

// Purchases that go into the bag. The callbacks are called after a success. `buyPropCallback` gets the item, or
// `PURCHASE_FAILED` if the payment failed.
constexpr int64_t PURCHASE_FAILED = -1;
inline Slot<int64_t> buyPropCallback;
inline Slot<Value> useGiftCallback, SuperGiftCallback, buyPropCallback3;
void buygift(int64_t gift);
void buySupergift(int64_t item);
void buyClientPay_mode(int64_t mallRow);
void BuyLimitTimeGoods(int64_t pack);

void sendAppStoreVertify(const std::string& receipt);

// ---- Requests that must survive the end of the game: they stay on the device, as an object under a key, until the
// server has answered them
Value keptRequests(const char* key);
void keepRequests(const char* key, const Value& requests);

void loadPuzzleRequests();

}  // namespace puzzle
