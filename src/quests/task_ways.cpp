#include "quests/task_ways.h"

#include "heroes/hero_detail.h"
#include "heroes/hero_shop.h"
#include "home/main_scene.h"
#include "home/mine/treasure_hunt.h"
#include "home/side_menu.h"
#include "items/equipment/item_group_mgr.h"
#include "modes/campaign/city_return_dialog.h"
#include "modes/challenges/hub_screen.h"
#include "modes/mode_rewards.h"
#include "net/network_wait.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "quests/quest_screen.h"
#include "quests/sign_in_screen.h"
#include "quests/task_ids.h"

namespace {

using Step = std::function<void()>;

// Calls `entry`, which opens one of the challenge hub's features, such as the arena. Waits until the hub has received
// the data for its tab, because the features need it.
void onceHubKnows(Step entry) {
    const NodePtr hub = openedTab(TAB_CHALLENGES);
    if (!hub) return;
    if (StopShowCloseTip()) hub->after(.1, [entry] { onceHubKnows(entry); });
    else entry();
}

Step toTab(MainTab tab, Step then = {}) {
    return [=] {
        if (openMainTab(tab) && then) then();
    };
}

Step toChallenge(Step tab, Step entry = {}) {
    return toTab(TAB_CHALLENGES, [=] {
        tab();
        if (entry) onceHubKnows(entry);
    });
}

// Opens a hero's details. `index` counts the marching heroes from 0; if there are fewer, the last one is shown.
Step toHero(int index, bool skills = false) {
    return toTab(TAB_HEROES, [=] {
        showHeroTab(HEROES_MARCHING);
        openHeroDetail(std::min(index, int(heroesOf(HEROES_MARCHING).size()) - 1));
        if (skills) SMGui0303_02();
    });
}

void toFriends() {
    SMGui01_01();
    SMGui10_06();
}

void toSpeedUp() {
    if (SMGui01_Table->gameLayer) callHandler("SMGui01_06", *SMGui01_Table->gameLayer);
}

void toMonthlySignIn() {
    DailyCheckLayer_init();
    SMGui2301_01(SIGN_TAB_MONTH);
}

std::string whyFirstTrialIsShut() { return whyTrialsAreShut(1); }

// Returns why no equipment slot can be strengthened now. The player's best stage limits the level of all slots.
std::string whyNoSlotRises() {
    if (std::string why = whyStrengtheningIsShut(); !why.empty()) return why;
    const SlotLimit limit = GetItemGroupMgr().GetMaxUpLv();
    for (int column = 1; column <= GetItemGroupMgr().GetMaxItemGroupNum().usable; ++column)
        for (int slot = 1; slot <= EQUIP_SLOTS; ++slot)
            if (GetItemGroupMgr().GetItemLv({COLUMN_KEY + column, slot}).level < limit.level) return "";
    return limit.stage > LAST_STAGE ? "装备栏已满级" : "通关第" + std::to_string(limit.stage) + "关后可继续强化";
}

std::string whyNoFloorIsLeft() {
    if (std::string why = whyTowerIsShut(); !why.empty()) return why;
    return flagOfEvent(COOL_ENDLESSTOWER_FLOOR, TOWER_CLEARED) < TOWER_TOP_FLOOR ? "" : "已登顶，下赛季再来";
}

}  // namespace

Way wayToTask(int64_t task) {
    struct Place {
        std::vector<int64_t> tasks;
        std::string (*whyShut)();
        Step go;
    };
    // clang-format off
    static const std::vector<Place> PLACES{
        {{TaskID(4), AchieveID(4)},                 whyArenaIsShut,         toChallenge(SMGui05_01, SMGui0501_01)},
        {{TaskID(5), TaskID(17)},                   whyFirstTrialIsShut,    toChallenge(SMGui05_02)},
        {{TaskID(6)},                               neverShut,              toMonthlySignIn},
        {{TaskID(7), AchieveID(0), AchieveID(1), AchieveID(8)},
                                                    whyCityReturnIsShut,    toTab(TAB_MARCH, SMGui30_01)},
        {{TaskID(8), AchieveID(2)},                 whyMineIsShut,          toTab(TAB_MARCH, toTab(TAB_MINE))},
        {{TaskID(9)},                               whyMineIsShut,          toTab(TAB_MARCH, toTab(TAB_MINE, SMGui22_02))},
        {{TaskID(10)},                              whyFriendsAreShut,      toFriends},
        {{TaskID(11)},                              whyBossFightIsShut,     toChallenge(SMGui05_02, SMGui0523_01)},
        {{TaskID(12), TaskID(15), AchieveID(3)},    whyHeroShopIsShut,      toTab(TAB_HEROES, [] { openHeroShop(); })},
        {{TaskID(14)},                              whyMedalLevelsAreShut,  toHero(0)},
        {{TaskID(18), AchieveID(6)},                whyNoFloorIsLeft,       toChallenge(SMGui05_03)},
        {{TaskID(20), AchieveID(15)},               neverShut,              toTab(TAB_MARCH)},
        {{TaskID(21), AchieveID(16)},               whyNoSlotRises,         toTab(TAB_ITEMS)},
        {{TaskID(22), AchieveID(17)},               whyEquipmentIsShut,     toTab(TAB_ITEMS)},
        {{AchieveID(5)},                            whyMedalLevelsAreShut,  toHero(1)},
        {{AchieveID(9)},                            whyHeroesAreShut,       toHero(1)},
        {{AchieveID(10)},                           neverShut,              QuestLayer_init},
        {{AchieveID(7)},                            whyDailyRankingIsShut,  toChallenge(SMGui05_01, SMGui0501_03)},
        {{AchieveID(11)},                           neverShut,              toTab(TAB_SHOP)},
        {{AchieveID(12)},                           whySpeedUpIsShut,       toSpeedUp},
        {{AchieveID(13)},                           whyDragonSoulIsShut,    toTab(TAB_HEROES, [] { openDragonSoul(); })},
        {{AchieveID(14)},                           whySkillLevelsAreShut,  toHero(1, true)},
    };
    // clang-format on
    for (const Place& place : PLACES)
        if (std::ranges::count(place.tasks, task)) return {place.go, place.whyShut()};
    return {};
}
