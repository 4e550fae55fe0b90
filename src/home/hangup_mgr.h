// The idle tasks on the client: their prices, rewards and requests, and the idle gold that they earn while the game is
// open.
#pragma once

#include "home/hangup_record.h"
#include "home/hangup_rules.h"
#include "net/replies.h"
#include "net/unit.h"
#include "runtime/declared.h"

class hangupMgr : public NetMultiUnit<hangupMgr, HangupRecord> {
public:
    // ---- Requests. `done` is called when the server has accepted the request
    void hangupLevelup(int64_t task, int64_t levels, Answered done) const;
    void manualHangup(int64_t task, Answered done) const;
    void setAutoHangup(int64_t task, Answered done) const;        // buys a task's automatic harvest for idle gold
    void setAutoHangupByGold(int64_t task, Answered done) const;  // buys a task's automatic harvest for diamonds

    // ---- Prices and rewards at the task's level
    int64_t level(int64_t task) const;
    coin getHangupConsume(const HangUpRow& task) const { return hangupPrice(task, level(task.ID)); }
    coin getHangupConsume1(const HangUpRow& task, int64_t levels) const {
        return hangupPrice(task, level(task.ID), levels);
    }
    coin hangupRewardByLevel(const HangUpRow& task) const;
    // Returns what an idle task earns in `cycles` cycles, and adds it to the player's balance.
    coin hangupReward(const HangUpRow& task, int64_t cycles) const;
    // The gold that a player needs to open a closed task: its price and those of all closed tasks before it.
    coin openingPrice(int64_t task) const;

    // Updates all tasks to the current time. Automatic tasks add the income of all cycles that have passed; the others
    // wait for the player. The server counts in the same way, and each of its answers sets the true balance.
    void countCycles();
    std::function<void(const coin& earned)> onEarned;  // called with the idle gold that the tasks have earned

    void onOfflineReward(int64_t error, const Value& extra);
    void onRevive(int64_t error);
};

inline hangupMgr& GetHangupdMgr() { return hangupMgr::current(); }

// The rewards for the player's absence, until the main screen shows them. Null if there are none.
inline Declared<Value> getOfflineRewardCallback;

void loadHangupMgr();
