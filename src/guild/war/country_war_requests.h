// Requests of the country war, and messages that the server pushes to its screens.
#pragma once

#include "profile/basic_info.h"
#include "profile/cooldown_record.h"
#include "runtime/slot.h"

// ---- Requests of the country war. A slot holds a function that gets the next answer, and is called only once
inline Slot<Value> joinCountryWarCallback, getAllCityInfoCallback, countryWarMoveCallback, countryWarDigCallback,
    MarkCityCallback, prepareToAttackCallback, leavePrepareSceneCallback, buyCountryWarAttackCountCallback,
    buyCountryWarDefenceCountCallback, getCountryWarTaskRewardCallback;
inline Slot<int64_t, Value> countryWarReadyGoCallback, getCountryWarDailySalaryCallback;

inline void joinCountryWar() { GetBasicInfo().request("joinCountryWar"); }
inline void getAllCityInfo() { GetBasicInfo().request("getAllCityInfo"); }
inline void countryWarMove(int city) { GetBasicInfo().request("countryWarMove", city); }
inline void countryWarDig(int city) { GetBasicInfo().request("countryWarDig", city); }
inline void markCity(int city) { GetBasicInfo().request("markCity", city); }
inline void prepareToAttack(int city) { GetBasicInfo().request("prepareToAttack", city); }
inline void countryWarReadyGo(int city) { GetBasicInfo().request("countryWarReadyGo", city); }
inline void leavePrepareScene(int city) { GetBasicInfo().request("leavePrepareScene", city); }
inline void buyCountryWarAttackCount() { GetBasicInfo().request("buyCountryWarAttackCount"); }
inline void buyCountryWarDefenceCount() { GetBasicInfo().request("buyCountryWarDefenceCount"); }
inline void getCountryWarTaskReward(int task) { GetBasicInfo().request("getCountryWarTaskReward", task); }
inline void getCountryWarDailySalary() {
    GetBasicInfo().request("getCountryWarDailySalary", int(COOL_COUNTRYWAR_DAILYSALARY));
}

// ---- Messages that the server pushes. The war map and the siege screen fill these slots while they are open
inline Slot<Value> refreshCountryWarInfoCallback, refreshMarkCityCallback, refreshPreparedPlayersCallback,
    addOneMatchCallback, refreshMatchesPlayerStatusCallback, refreshBattleLogCallback;
inline Slot<> removePrepareLayer;  // closes the siege screen

void loadCountryWarRequests();
