// Buildings of the older town: their pictures on the map, and when they open.
#pragma once

#include "modes/campaign/campaign_keys.h"

enum Building {
    Building_ZBQG = 1,
    Building_JT,
    Building_DJT,
    Building_SD,
    Building_LHQH,
    Building_JJC,
    Building_YX,
    Building_SLT,
    Building_YZ,
    Building_WJZT,
    Building_DXC,
    Building_WDH,
    Building_Rank,
};

struct BuildingRow {
    const char *dark, *light;  // map pictures while closed, while open
    const char* openTips;      // shown by a tap on a closed building; none if empty
    int openLv, openMap;       // role level that is enough, map key that the frontier must exceed
    const char* news;          // told when it has opened
};

// Empty for an unknown building.
const BuildingRow& BuildingData(int building);

constexpr int OpenMap2_ZBQG = 2001;  // elite stage that the armoury asks for besides

bool isBuildingOpen(int building, int64_t roleLevel, const ReachedStages& stages);
std::string whyBuildingIsShut(int building);  // to the client's player; empty for an open one

// Levels announced by the level-up window and by the older preview list.
struct NewModule {
    int level;
    const char *Name, *Icon, *Content;
};
extern const std::array<NewModule, 3> OpenNewModuleInfo;
const NewModule* newModuleAt(int level);  // none if nothing opens there
