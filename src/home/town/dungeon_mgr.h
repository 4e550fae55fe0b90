// The town's dungeons on the client: requests, records, and the effect of the player's taps.
#pragma once

#include "home/town/dungeon_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

// Callbacks for the answers to "dungeonFight". They are set by the town, by the open dungeon window, and once by an
// upgrade that waits for the answer.
inline Slot<Value> handleDungeonFight1, handleDungeonFight, handleDungeonFight2;
inline Slot<Value> DungeonSetStatusCallback, DungeonCutTimeCallBack, AllocSpeedTimeCallBack;
inline Slot<Value> SummonBossCallBack, DugeonReadyGoCallBack, DugeonUploadCallBack, DungeonCleanCallBack;

class dungeonMgr : public NetMultiUnit<dungeonMgr, DungeonRecord> {
public:
    const DungeonRecord& operator[](int64_t dungeon) const;  // returns an empty record for an unknown index

    // ---- Moving heroes into and out of dungeons. The client changes its records at once. The server's answer then
    // replaces them
    void sendSetCard(int64_t dungeon, int64_t hero, int64_t slot, int64_t instead = 0);
    void ResetDungeonCard(int64_t from, int64_t to, int64_t hero, int64_t fromSlot, int64_t toSlot,
                          int64_t instead = 0);

    // ---- Attacks on the enemies in dungeons
    void attack(int64_t dungeon, int64_t enemy) const { ask("dungeonFight", 1, dungeon, enemy); }
    void killAtOnce(int64_t dungeon, int64_t price) const;
    void reportTaps(int64_t dungeon) const { sendWithTaps(false, dungeon, false); }
    // Collects the reward for a defeated enemy. `move`, {`cardUUID`, `cardIndex`, `desDungeon`}, then sends one of the
    // heroes to another dungeon.
    void collect(int64_t dungeon, const Value& move = false) const { sendWithTaps(0, dungeon, move); }
    void DungeonCutTime(int64_t dungeon) const { ask("cutTime2", dungeon); }
    void AllocSpeedTime(int64_t dungeon, int option);

    void openThird() const;  // opens the third dungeon if the player has won its stage
    // Opens or upgrades a dungeon. `atOnce` ends the countdown for diamonds.
    void setDungeonStatus(int64_t dungeon, bool atOnce = false) const;
    void SummonBoss(int64_t dungeon) const { ask("summon", dungeon - 1000); }
    void DugeonReadyGo(int64_t dungeon) const { ask("readyGo", dungeon); }
    void DungeonClean(int64_t dungeon) const { ask("clean", dungeon); }

    // ---- The player's taps on enemies, which are collected here and sent with the next request
    struct Taps {
        double seconds = 0;
        int64_t gold = 0;
    };
    Taps tapsOn(int64_t dungeon) const;
    enum Tapped { TAP_IGNORED, TAP_EXHAUSTED, TAP_COUNTED };
    Tapped tapEnemy(int64_t dungeon);

    // The time at which the enemy falls, including critical hits, taps and speed-ups. It is slightly later than the
    // server's time, so that the server never receives a request too early.
    int64_t GetDungeonEnemyEndTime(int64_t dungeon) const;
    bool isKillOver(int64_t dungeon) const;   // true if the enemy has fallen and the reward can be collected
    std::map<int64_t, int64_t> localEndTime;  // when enemies fall; replaces the records during the dragon's animation

    int64_t damageIn(int64_t dungeon) const;  // the damage per second of the heroes in a dungeon
    double enemyHP(int64_t dungeon, int64_t enemy) const;
    int64_t goldFor(int64_t dungeon, int64_t enemy) const;

    // A summary of the attacks in all dungeons.
    struct Rewards {
        int ready = 0;           // dungeons whose chest can be collected
        int64_t lastEnd = 0;     // when the last running attack ends; 0 if none runs
        int64_t firstReady = 0;  // index of the first dungeon whose chest can be collected
        bool allDone = false;    // true if chests can be collected and no attack runs
    };
    Rewards GetNumOfDungeonRewardCanGet() const;
    int GetNumOfDungeonFighting() const;  // number of open dungeons with a chest or a boss
    // The first dungeon that has a free slot while a hero has nothing to do; 0 if there is none.
    int64_t GetDungeonNeedSetCard() const;
    // True if the finger points to the attack in this dungeon: the first one whose heroes are idle.
    bool CheckShowAttackHelpTip(int64_t dungeon) const;

    void onFight(int64_t error, const Value& extra);
    void onSpeed(int64_t error, const Value& extra);

private:
    template <class... Arguments>
    void ask(const char* operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }
    void sendWithTaps(const Value& mode, int64_t dungeon, const Value& move) const;
    void takeOffAccepted(const Value& extra);
    double AllCilckNum() const;  // seconds of taps that the server hasn't accepted yet
    bool isThirdLocked() const;
    int64_t goldWith(int64_t bonus, const DungeonRecord& dungeon, int64_t enemy) const;  // the bonus is in percent

    std::map<int64_t, Taps> taps;
    double _ControlTime = 0;  // time of the player's last tap on an enemy
    std::map<int64_t, size_t> _ClickNumPerSecond;
};

inline dungeonMgr& GetDungeon() { return dungeonMgr::current(); }

// Computes the chance of critical hits, and counts the critical hits that happened while the dungeons weren't shown.
void ResetCriticalRate();
// Decides whether the next tap is a critical hit. The dungeon's record limits their number for each enemy.
bool rollCriticalTap(int64_t dungeon);

void loadDungeonMgr();
