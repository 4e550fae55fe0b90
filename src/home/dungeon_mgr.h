// The home dungeons.
#pragma once

#include "net/unit.h"
#include "home/dungeon_record.h"

// Filled by the home-dungeon screen: a wait was shortened.
inline std::function<void(const Value& extra)> DungeonCutTimeCallBack;

class dungeonMgr : public NetMultiUnit<dungeonMgr, DungeonRecord> {
public:
    void DungeonCutTime(int64_t dungeon) const;

    void onCutTime(int64_t error, const Value& extra);
};

inline dungeonMgr& GetDungeon() { return dungeonMgr::current(); }

void loadDungeonMgr();
