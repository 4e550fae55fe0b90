#include "quests/older/older_task_ways.h"

#include "dialogs/purchases.h"
#include "guild/union/union_scene.h"
#include "heroes/older/development.h"
#include "home/town/buildings.h"
#include "home/town/town_screen.h"
#include "items/older/enhance_screen.h"
#include "modes/arena/rank_arena_screen.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/chapter_map.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/older/activity_trials.h"
#include "modes/challenges/older/endless_tower.h"
#include "modes/challenges/older/expedition.h"
#include "modes/mission_types.h"
#include "profile/basic_info.h"
#include "quests/task_ids.h"
#include "shop/activities/activity_screens.h"
#include "shop/older/chest_draw.h"
#include "shop/older/town_shop.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

using OlderWay = std::function<void()>;

OlderWay through(Building building, OlderWay open) {
    return [=] {
        if (!isBuildingOpen(building, GetRoleLV(), GetMapMgr().units)) return showTip(BuildingData(building).openTips);
        popToCurrSceneTopLayer();
        open();
    };
}

OlderWay toDevelopment(DevelopmentTab tab, int64_t after, const char* refusal) {
    return [=] {
        if (normalFrontier() <= after) return showTip(refusal);
        openDevelopment(tab, gui30Data->cardUUID, popToCurrSceneTopLayer);
    };
}

bool chapterMapIsOpen() { return mGuiMgr.CheckGuiExist("gui21Table.gamelayer"); }

void toChapterMap(MissionType mode) {
    if (!chapterMapIsOpen()) return gui21Init(mode == MissionType_Elite ? getDataIDWithKey(eliteFrontier()) : 0);
    popToCurrSceneTopLayer();
    updatePage(mode);
}

void toEliteStages() {
    constexpr int64_t THIRD_CHAPTER = 1016;
    if (normalFrontier() < THIRD_CHAPTER) return showTip("主公，通关第二章后才能进入");
    if (normalFrontier() < ELITE_OPENS) return showTip("通关普通关3-5开启");
    toChapterMap(MissionType_Elite);
}

void toExpedition() {
    if (!mGuiMgr.CheckGuiExist("gui45Table.gamelayer")) through(Building_YZ, gui45Init)();
}

}  // namespace

std::function<void()> olderWayToTask(int64_t id) {
    // clang-format off
    switch (id) {
        case TaskID(1): case TaskID(2):
            return [] { popToCurrSceneTopLayer(), gui71Init(HUB_CARDS); };
        case TaskID(3):
            return through(Building_JT, [] { unionScene_init(true); });
        case TaskID(4): case AchieveID(15): case AchieveID(16):
            return through(Building_JJC, [] { gui42Init(); });
        case TaskID(5): case AchieveID(17):
            return through(Building_SLT, gui4104Init);
        case TaskID(6): case TaskID(12): case AchieveID(6): case AchieveID(8):
            return [] { toChapterMap(MissionType_Normal); };
        case TaskID(7): case AchieveID(14):
            return toEliteStages;
        case TaskID(8): case TaskID(18): case AchieveID(1): case AchieveID(3):
            return QVMenu0101_03;
        case TaskID(9):
            return ShowBuyStaminaTip;
        case TaskID(10):
            return toExpedition;
        case TaskID(11): case AchieveID(4): case AchieveID(5):
            return through(Building_DJT, gui34Init);
        case TaskID(13):
            return ShowBuyMoneyTip;
        case TaskID(14): case AchieveID(11):
            return toDevelopment(DEVELOP_LEVELS, 1008, "通关征战第二章第二关后开启武将强化");
        case TaskID(20):
            return through(Building_WJZT, gui46Init);
        case AchieveID(9):
            return toDevelopment(DEVELOP_QUALITY, 1011, "通关征战第二章第五关后开启武将强化");
        case AchieveID(10):
            return toDevelopment(DEVELOP_STARS, 1010, "通关征战第二章第四关后开启武将强化");
        case AchieveID(12):
            return through(Building_ZBQG, [] { gui09Init(0, gui30Data->cardUUID); });
        case AchieveID(13):
            return through(Building_SD, [] { gui43Init(); });
    }
    // clang-format on
    return {};
}
