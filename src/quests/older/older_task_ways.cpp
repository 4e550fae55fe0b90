#include "quests/older/older_task_ways.h"

#include "dialogs/purchases.h"
#include "guild/union/union_scene.h"
#include "heroes/older/development.h"
#include "heroes/older/older_rules.h"
#include "heroes/soul_layer.h"
#include "home/town/buildings.h"
#include "home/town/town_menus.h"
#include "home/town/town_screen.h"
#include "items/older/older_bag.h"
#include "modes/arena/rank_arena_screen.h"
#include "modes/challenges/older/activity_trials.h"
#include "profile/basic_info.h"
#include "quests/older/local_progress.h"
#include "quests/older/older_tasks.h"
#include "quests/task_ids.h"
#include "quests/task_ways.h"
#include "shop/activities/activity_screens.h"
#include "shop/older/chest_draw.h"
#include "shop/older/town_shop.h"
#include "shop/vip_screen.h"
#include "ui/display.h"

namespace {

// Closes the town's other windows before the way's own opens.
Way fromStreet(Way way) {
    if (way.go) way.go = [go = way.go] { popToCurrSceneTopLayer(), go(); };
    return way;
}
Way through(Building building, std::function<void()> open) {
    return fromStreet({std::move(open), whyBuildingIsShut(building)});
}

Way toDevelopment(DevelopmentTab tab, int64_t hero) {
    return {[=] { openDevelopment(tab, hero, popToCurrSceneTopLayer); }, whyDevelopmentIsShut(tab)};
}

// Leads to a hero who can still gain levels by experience: the one whom the player selected last, or else the first.
// The achievement counts only the highest level of all heroes. So it needs that no hero has reached the limit.
Way toLevels(bool highestCounts) {
    const int64_t limit = std::min(GetRoleLV(), TOP_EXPERIENCE_LEVEL);
    int64_t chosen = 0;
    bool allRise = true;
    for (const CardInfo& hero : GetCardMgr().GetAllCardsInfo().owned) {
        const bool rises = hero.heroData->Level < limit;
        if (rises && (chosen == 0 || hero.UUID == gui30Data->cardUUID)) chosen = hero.UUID;
        allRise &= rises;
    }
    Way way = toDevelopment(DEVELOP_LEVELS, chosen);
    const bool helps = highestCounts ? allRise : chosen != 0;
    if (way.whyShut.empty() && !helps) way.whyShut = "武将等级不能高于主公等级";
    return way;
}

Way wayInTown(int64_t task) {
    // clang-format off
    switch (task) {
        case TaskID(1): case TaskID(2):
            return {[] { popToCurrSceneTopLayer(), gui71Init(HUB_CARDS); }};
        case TaskID(3):
            return through(Building_JT, [] { unionScene_init(true); });
        case TaskID(4): case AchieveID(4):
            return through(Building_JJC, [] { gui42Init(); });
        case TaskID(5):
            return through(Building_SLT, gui4104Init);
        case TaskID(6):
            return {gui36Init};
        case TaskID(10):
            return {openFriends, whyTownFriendsAreShut()};
        case TaskID(12):
            return through(Building_SD, [] { gui43Init(); });
        case TaskID(13):
            return {ShowBuyMoneyTip};
        case AchieveID(3):
            return through(Building_DJT, gui34Init);
        case TaskID(14): case AchieveID(5):
            return toLevels(task == AchieveID(5));
        case AchieveID(10):
            return {[] { gui15Init(); }, whyDailyTasksAreShut()};
        case AchieveID(11):
            return {[] { gui51Init(); }};
        case AchieveID(13):
            return through(Building_LHQH, [] { gui50Init(); });
        case AchieveID(14):
            return toDevelopment(DEVELOP_SKILLS, gui30Data->cardUUID);
        case AchieveID(17):
            return fromStreet(wayToWashing());
        default:
            return {};
    }
    // clang-format on
}

}  // namespace

bool countsInTown(int64_t task) {
    // The tasks about spent diamonds and about the role level can be done on any screen, so also in the town.
    return task == TaskID(15) || task == AchieveID(1) || wayInTown(task).go;
}

Way olderWayToTask(int64_t task) {
    Way here = wayInTown(task), there = CheckIsNewRookie() ? Way() : wayToTask(task);
    if (!there.go || (here.go && (here.whyShut.empty() || !there.whyShut.empty()))) return here;
    return {[march = there.go] { marchOff(march); }, there.whyShut.empty() ? "" : "行军：" + there.whyShut};
}
