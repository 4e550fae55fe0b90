// The home dungeons.
#pragma once

#include "home/town/dungeon_record.h"
#include "net/unit.h"
#include "ui/replies.h"

// Filled by the home-dungeon screen: a wait was shortened.
inline Slot<Value> DungeonCutTimeCallBack;

inline Slot<Value> DugeonUploadCallBack;  // a boss fight's result was taken

class dungeonMgr : public NetMultiUnit<dungeonMgr, DungeonRecord> {
public:
    void DungeonCutTime(int64_t dungeon) const;

    // The kills of all dungeons that have an enemy.
    struct Rewards {
        int ready = 0;           // finished, their chests wait
        int64_t lastEnd = 0;     // when the last of the others ends, 0 for none
        int64_t firstReady = 0;  // index of a dungeon
        bool allDone = false;    // some wait and none goes on
    };
    Rewards GetNumOfDungeonRewardCanGet() const;

    void onCutTime(int64_t error, const Value& extra);
};

inline dungeonMgr& GetDungeon() { return dungeonMgr::current(); }

void loadDungeonMgr();
