// The home dungeons.
#pragma once

#include "net/unit.h"
#include "home/dungeon_record.h"

class dungeonMgr : public NetMultiUnit<dungeonMgr, DungeonRecord> {};

inline dungeonMgr& GetDungeon() { return dungeonMgr::current(); }

void loadDungeonMgr();
