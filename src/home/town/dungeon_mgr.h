// The home dungeons on the client: requests, and what the records and the player's taps say about a kill.
#pragma once

#include "home/town/dungeon_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

// Answers of "dungeonFight": for the town, for the open detail panel, and once for an upgrade that waits for it.
inline Slot<Value> handleDungeonFight1, handleDungeonFight, handleDungeonFight2;
inline Slot<Value> DungeonSetStatusCallback, DungeonCutTimeCallBack, AllocSpeedTimeCallBack;
inline Slot<Value> SummonBossCallBack, DugeonReadyGoCallBack, DugeonUploadCallBack, DungeonCleanCallBack;

class dungeonMgr : public NetMultiUnit<dungeonMgr, DungeonRecord> {
public:
    const DungeonRecord& operator[](int64_t dungeon) const;  // an empty one for an unknown index

    // ---- Heroes move at once. The answer brings the true records, also where the server disagrees.
    void sendSetCard(int64_t dungeon, int64_t hero, int64_t slot, int64_t instead = 0);
    void ResetDungeonCard(int64_t from, int64_t to, int64_t hero, int64_t fromSlot, int64_t toSlot,
                          int64_t instead = 0);

    // ---- Kills
    void attack(int64_t dungeon, int64_t enemy) const { ask("dungeonFight", 1, dungeon, enemy); }
    void killAtOnce(int64_t dungeon, int64_t price) const;
    void reportTaps(int64_t dungeon) const { sendWithTaps(false, dungeon, false); }
    // `move`, {`cardUUID`, `cardIndex`, `desDungeon`}, sends one of its heroes on afterwards.
    void collect(int64_t dungeon, const Value& move = false) const { sendWithTaps(0, dungeon, move); }
    void DungeonCutTime(int64_t dungeon) const { ask("cutTime2", dungeon); }
    void AllocSpeedTime(int64_t dungeon, int option);

    void openThird() const;  // if its stage is won
    // Opens or upgrades; `atOnce` ends the countdown for diamonds.
    void setDungeonStatus(int64_t dungeon, bool atOnce = false) const;
    void SummonBoss(int64_t dungeon) const { ask("summon", dungeon - 1000); }
    void DugeonReadyGo(int64_t dungeon) const { ask("readyGo", dungeon); }
    void DungeonClean(int64_t dungeon) const { ask("clean", dungeon); }

    // ---- Taps gather here until a request takes them along.
    struct Taps {
        double seconds = 0;
        int64_t gold = 0;
    };
    Taps tapsOn(int64_t dungeon) const;
    enum Tapped { TAP_IGNORED, TAP_EXHAUSTED, TAP_COUNTED };
    Tapped tapEnemy(int64_t dungeon);

    // With criticals, taps and speed-up, and a little later than the server's, which then never finds it too early.
    int64_t GetDungeonEnemyEndTime(int64_t dungeon) const;
    bool isKillOver(int64_t dungeon) const;   // and its reward waits
    std::map<int64_t, int64_t> localEndTime;  // stands in for the record's while the dragon is still on its way

    int64_t damageIn(int64_t dungeon) const;  // a second
    double enemyHP(int64_t dungeon, int64_t enemy) const;
    int64_t goldFor(int64_t dungeon, int64_t enemy) const;

    // The kills of all dungeons that have an enemy.
    struct Rewards {
        int ready = 0;           // finished, their chests wait
        int64_t lastEnd = 0;     // when the last of the others ends, 0 for none
        int64_t firstReady = 0;  // index of a dungeon
        bool allDone = false;    // some wait and none goes on
    };
    Rewards GetNumOfDungeonRewardCanGet() const;
    int GetNumOfDungeonFighting() const;    // open ones in which a chest or a boss waits
    int64_t GetDungeonNeedSetCard() const;  // the first with room for a hero who is idle; 0 for none
    // While a finger points at the attack, it does so in the first dungeon whose heroes are idle.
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
    double AllCilckNum() const;  // seconds that the server hasn't accepted yet
    bool isThirdLocked() const;
    int64_t goldWith(int64_t bonus, const DungeonRecord& dungeon, int64_t enemy) const;  // in percent

    std::map<int64_t, Taps> taps;
    double _ControlTime = 0;  // of the last tap
    std::map<int64_t, size_t> _ClickNumPerSecond;
};

inline dungeonMgr& GetDungeon() { return dungeonMgr::current(); }

// Reckons the chances of critical blows, and counts those that fell while nobody watched.
void ResetCriticalRate();
// Whether the next tap is critical. A kill has no more of them than the dungeon's record allows.
bool rollCriticalTap(int64_t dungeon);

void loadDungeonMgr();
