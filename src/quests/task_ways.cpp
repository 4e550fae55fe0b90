#include "quests/task_ways.h"

#include "heroes/hero_detail.h"
#include "heroes/hero_shop.h"
#include "home/main_scene.h"
#include "home/mine/treasure_hunt.h"
#include "home/side_menu.h"
#include "modes/campaign/city_return_dialog.h"
#include "modes/challenges/hub_screen.h"
#include "net/network_wait.h"
#include "quests/sign_in_screen.h"
#include "quests/task_ids.h"

namespace {

using Step = void (*)();

// The hub's entries go by what their tab has just asked the server.
void onceHubKnows(Step entry) {
    const NodePtr hub = openedTab(TAB_CHALLENGES);
    if (!hub) return;
    if (StopShowCloseTip()) hub->after(.1, [entry] { onceHubKnows(entry); });
    else entry();
}

TaskWay toTab(MainTab tab, TaskWay then = {}) {
    return [=] {
        if (openMainTab(tab) && then) then();
    };
}

TaskWay toChallenge(Step tab, Step entry = nullptr) {
    return toTab(TAB_CHALLENGES, [=] {
        tab();
        if (entry) onceHubKnows(entry);
    });
}

// `index` counts those who march from 0; with fewer of them the last one serves.
TaskWay toHero(int index, bool skills = false) {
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

}  // namespace

TaskWay wayToTask(int64_t task) {
    // clang-format off
    static const std::vector<std::pair<std::vector<int64_t>, TaskWay>> WAYS{
        {{TaskID(4), AchieveID(4)},                              toChallenge(SMGui05_01, SMGui0501_01)},
        {{TaskID(5), TaskID(17)},                                toChallenge(SMGui05_02)},
        {{TaskID(6)},                                            toMonthlySignIn},
        {{TaskID(7), AchieveID(0), AchieveID(1), AchieveID(8)},  toTab(TAB_MARCH, [] { SMGui30_01(); })},
        {{TaskID(8), AchieveID(2)},                              toTab(TAB_MARCH, toTab(TAB_MINE))},
        {{TaskID(9)},                                            toTab(TAB_MARCH, toTab(TAB_MINE, [] { SMGui22_02(); }))},
        {{TaskID(10)},                                           toFriends},
        {{TaskID(11)},                                           toChallenge(SMGui05_02, SMGui0523_01)},
        {{TaskID(12), TaskID(15), AchieveID(3)},                 toTab(TAB_HEROES, [] { openHeroShop(); })},
        {{TaskID(14)},                                           toHero(0)},
        {{TaskID(18), AchieveID(6)},                             toChallenge(SMGui05_03)},
        {{TaskID(20), AchieveID(15)},                            toTab(TAB_MARCH)},
        {{TaskID(21), TaskID(22), AchieveID(16), AchieveID(17)}, toTab(TAB_ITEMS)},
        {{AchieveID(5), AchieveID(9)},                           toHero(1)},
        {{AchieveID(7)},                                         toChallenge(SMGui05_01, SMGui0501_03)},
        {{AchieveID(11)},                                        toTab(TAB_SHOP)},
        {{AchieveID(12)},                                        toSpeedUp},
        {{AchieveID(13)},                                        toTab(TAB_HEROES, [] { openDragonSoul(); })},
        {{AchieveID(14)},                                        toHero(1, true)},
    };
    // clang-format on
    for (auto& [tasks, way] : WAYS)
        if (std::ranges::count(tasks, task)) return way;
    return {};
}
