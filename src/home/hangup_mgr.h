// The idle tasks: what they cost and bring this player, what he does with them, and the gold that they earn while he
// plays.
#pragma once

#include "home/hangup_record.h"
#include "home/hangup_rules.h"
#include "net/replies.h"
#include "net/unit.h"
#include "runtime/declared.h"

class hangupMgr : public NetMultiUnit<hangupMgr, HangupRecord> {
public:
    // ---- Requests. `done` is called once it is granted.
    void hangupLevelup(int64_t task, int64_t levels, Answered done) const;
    void manualHangup(int64_t task, Answered done) const;
    void setAutoHangup(int64_t task, Answered done) const;        // for idle gold
    void setAutoHangupByGold(int64_t task, Answered done) const;  // for diamonds

    // ---- Prices and rewards at the task's level
    int64_t level(int64_t task) const;
    coin getHangupConsume(const HangUpRow& task) const { return hangupPrice(task, level(task.ID)); }
    coin getHangupConsume1(const HangUpRow& task, int64_t levels) const {
        return hangupPrice(task, level(task.ID), levels);
    }
    coin hangupRewardByLevel(const HangUpRow& task) const;
    coin hangupReward(const HangUpRow& task, int64_t cycles) const;  // also credits it
    // What must be in the purse to open a closed task: its price and those of all closed ones before it.
    coin openingPrice(int64_t task) const;

    // Moves all tasks on to the present: the cycles of automatic ones are credited, all that have passed; others wait
    // for the harvest. The server counts in the same way, and each of its answers sets the true balance.
    void countCycles();
    std::function<void(const coin& earned)> onEarned;  // the screen shows it

    void onOfflineReward(int64_t error, const Value& extra);
    void onRevive(int64_t error);
};

inline hangupMgr& GetHangupdMgr() { return hangupMgr::current(); }

// What the player is handed for the time away, until the main screen shows it. Null when there is nothing.
inline Declared<Value> getOfflineRewardCallback;

void loadHangupMgr();
