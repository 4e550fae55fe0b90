#include "home/town/buildings.h"

#include "modes/campaign/map_mgr.h"
#include "profile/basic_info.h"

// clang-format off
static const BuildingRow BUILDINGS[] = {
    {"", "", "", 0, 0, ""},
    {"QVMapbgB_36.png", "QVMapbgB_16.png", "通关征战精英关1-1开启", 1,   0,    "锻造坊开工：锻造武将的装备"},            // the armoury's building
    {"QVMapbgB_34.png", "QVMapbgB_14.png", "通关征战4-3开启",       1,   1033, "军团开启：与诸侯并肩而战"},              // the union's building
    {"QVMapbgB_32.png", "QVMapbgB_12.png", "通关征战3-5开启",       1,   0,    "点将台开启：用宝箱招募武将"},            // the building for recruiting heroes
    {"QVMapbgB_39.png", "QVMapbgB_19.png", "通关征战2-8开启",       1,   0,    "商店开张：想要的材料都在这里"},          // the shop's building
    {"QVMapbgB_35.png", "QVMapbgB_15.png", "通关征战1-4开启",       1,   1004, "龙魂殿开启：唤醒龙魂，助全军作战"},      // the dragon soul's building
    {"QVMapbgB_37.png", "QVMapbgB_17.png", "通关征战3-6开启",       1,   1021, "竞技场开启：与天下诸侯一较高下"},        // the arena's building
    {"QVMapbgB_31.png", "QVMapbgB_11.png", "",                      1,   0,    ""},                                      // the mailbox in the street
    {"QVMapbgB_33.png", "QVMapbgB_13.png", "通关征战3-15开启",      1,   1030, "试炼台开启：挑战副本，获取丰厚奖励"},    // the building for trials
    {"QVMapbgB_41.png", "QVMapbgB_21.png", "主公25级后开启",        25,  0,    "远征开启：赢取远征币，兑换稀世珍宝"},    // the building for expeditions
    {"QVMapbgB_40.png", "QVMapbgB_20.png", "主公30级后开启",        30,  0,    "无尽之塔开启：挑战得越高，奖励越多"},    // the endless tower
    {"QVMapbgB_42.png", "QVMapbgB_22.png", "通关征战3-1开启",       1,   1016, "地城开启：派武将驻守，收集魔镜碎片"},    // the entrance to the dungeons
    {"QVMapbgB_38.png", "QVMapbgB_18.png", "",                      100, 0,    ""},                                      // a building that isn't open yet
    {"QVMapbgB_43.png", "QVMapbgB_23.png", "主公22级后开启",        22,  22,   "排行榜开启：看看天下谁最强"},            // the building with the rankings
};

const std::array<NewModule, 3> OpenNewModuleInfo{{
    {16, "好友功能", "Help02_01.png", "好友之间每天可互赠体力和金币！"},
    {25, "远征",     "Help02_08.png", "在远征中挑战成功可获得远征币，兑换各种稀世珍宝！"},
    {30, "无尽之塔", "Help02_09.png", "无尽之塔内匪类盘踞，挑战得越高，获得奖励越多！"},
}};
// clang-format on

const BuildingRow& BuildingData(int building) {
    return BUILDINGS[building >= Building_ZBQG && building <= Building_Rank ? building : 0];
}

bool isBuildingOpen(int building, int64_t roleLevel, const ReachedStages& stages) {
    if (building < Building_ZBQG || building > Building_Rank) return false;
    const BuildingRow& row = BuildingData(building);
    bool elite = building != Building_ZBQG || frontierOf(stages, 2) > OpenMap2_ZBQG;
    return roleLevel >= row.openLv && frontierOf(stages, 1) > row.openMap && elite;
}

std::string whyBuildingIsShut(int building) {
    if (building == Building_WDH) return "功能未开放，敬请期待！";
    return isBuildingOpen(building, GetRoleLV(), GetMapMgr().units) ? "" : BuildingData(building).openTips;
}

const NewModule* newModuleAt(int level) {
    for (const NewModule& module : OpenNewModuleInfo)
        if (module.level == level) return &module;
    return nullptr;
}
