// The buildings of the town: their pictures, and when they open.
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
    const char *dark, *light;  // pictures on the map while the building is closed, and while it is open
    const char* openTips;      // message after a tap on the closed building; none if empty
    int openLv, openMap;       // the role level that opens the building, or the stage that the player must have passed
    const char* news;          // message that is shown when the building has opened
};

// Returns the data of a building, empty if it doesn't exist.
const BuildingRow& BuildingData(int building);

constexpr int OpenMap2_ZBQG = 2001;  // the stage of the elite campaign that the armoury needs as well

bool isBuildingOpen(int building, int64_t roleLevel, const ReachedStages& stages);
// The reason why the building is closed for this player; empty if it is open.
std::string whyBuildingIsShut(int building);

// New features that the level-up window and the list of features announce.
struct NewModule {
    int level;
    const char *Name, *Icon, *Content;
};
extern const std::array<NewModule, 3> OpenNewModuleInfo;
const NewModule* newModuleAt(int level);  // returns null if no feature opens at that level
