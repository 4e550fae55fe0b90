#include "quests/older/older_task_ways.h"

#include "dialogs/purchases.h"
#include "guild/union/union_scene.h"
#include "heroes/older/development.h"
#include "heroes/soul_layer.h"
#include "home/town/buildings.h"
#include "home/town/town_menus.h"
#include "home/town/town_screen.h"
#include "modes/arena/rank_arena_screen.h"
#include "modes/campaign/map_mgr.h"
#include "profile/basic_info.h"
#include "quests/older/older_tasks.h"
#include "quests/task_ids.h"
#include "quests/task_ways.h"
#include "shop/activities/activity_screens.h"
#include "shop/older/chest_draw.h"
#include "shop/vip_screen.h"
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

OlderWay toDevelopment(DevelopmentTab tab) {
    return [=] { openDevelopment(tab, gui30Data->cardUUID, popToCurrSceneTopLayer); };
}

}  // namespace

std::function<void()> olderWayToTask(int64_t id) {
    // clang-format off
    switch (id) {
        case TaskID(1): case TaskID(2):
            return [] { popToCurrSceneTopLayer(), gui71Init(HUB_CARDS); };
        case TaskID(3):
            return through(Building_JT, [] { unionScene_init(true); });
        case TaskID(4): case AchieveID(4):
            return through(Building_JJC, [] { gui42Init(); });
        case TaskID(6):
            return gui36Init;
        case TaskID(10):
            return openFriends;
        case TaskID(13):
            return ShowBuyMoneyTip;
        case AchieveID(3):
            return through(Building_DJT, gui34Init);
        case AchieveID(5):
            return toDevelopment(DEVELOP_LEVELS);
        case AchieveID(10):
            return [] { gui15Init(); };
        case AchieveID(11):
            return [] { gui51Init(); };
        case AchieveID(13):
            return through(Building_LHQH, [] { gui50Init(); });
        case AchieveID(14):
            return toDevelopment(DEVELOP_SKILLS);
    }
    // clang-format on
    const TaskWay onMainScreen = wayToTask(id);
    if (!onMainScreen) return {};
    return [onMainScreen] { marchOff(onMainScreen); };
}
