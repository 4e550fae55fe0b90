// The menus of the main screen: which features are open, and how each is opened.
#include "battle/rules/world.h"
#include "dialogs/purchases.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "guild/war/war_news.h"
#include "guild/war/war_screen.h"
#include "guild/war/war_windows.h"
#include "heroes/ensign_skill.h"
#include "heroes/hero_layer.h"
#include "home/hangup_layer.h"
#include "home/main_scene.h"
#include "home/mine/mine_screen.h"
#include "home/player_info.h"
#include "home/side_menu.h"
#include "home/speed_up.h"
#include "home/town/activity_buttons.h"
#include "home/town/town_screen.h"
#include "items/bag_screen.h"
#include "items/equipment/equipment_screen.h"
#include "modes/campaign/conquest_map.h"
#include "modes/campaign/guard_boss_dialog.h"
#include "modes/challenges/hub_screen.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/red_points.h"
#include "profile/settings_screens.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_scripts.h"
#include "quests/guide/guide_steps.h"
#include "quests/quest_screen.h"
#include "quests/sign_in_screen.h"
#include "shop/shop_hub.h"
#include "social/chat_screen.h"

namespace {

constexpr int TABS = 6;

struct Tab {
    const char* handler;
    std::string (*whyShut)();
    TabOpener open;
    int redPoint;
};
NodePtr openArenaTab(const NodePtr& parent) { return InstanceLayer_init(parent, HUB_ARENA); }

// clang-format off
const std::array<Tab, TAB_MINE + 1> ALL_TABS{{
    {},
    {"SMGui0107_01", neverShut,            MarchLayer_init,    MainLayer_March},
    {"SMGui0107_02", whyHeroesAreShut,     CardLayer_init,     MainLayer_Card},
    {"SMGui0107_03", whyIdleTasksAreShut,  HangupLayer_init,   MainLayer_Hangup},
    {"SMGui0107_04", whyEquipmentIsShut,   ItemLayer_init,     MainLayer_Item},
    {"SMGui0107_05", whyChallengesAreShut, openArenaTab,       MainLayer_SL},
    {"SMGui0107_06", neverShut,            ShopLayer_init,     MainLayer_Shop},
    {"SMGui3001_01", whyMineIsShut,        MineLayer_init,     0},
}};
// clang-format on

struct OpenTab {
    int tab = 0;
    Ref<Node> layer;
};
Declared<OpenTab> opened;

std::shared_ptr<Button> tabButton(int tab) {
    return SMGui01_Table->gameLayer->child("DownLayer")->child<Button>("mainTab" + std::to_string(tab));
}

}  // namespace

// Returns the layer of one of the main screen's tabs, or null if that tab isn't open. A closed tab's layer may be kept
// for later, but then it has no parent.
NodePtr openedTab(int tab) { return opened->tab == tab && opened->layer->parent() ? opened->layer.lock() : nullptr; }

// Opens a tab of the main screen. Checks first whether the tab may open, so that nothing has changed if it may not.
bool openMainTab(int tab, const TabOpener& open) {
    const Tab& feature = ALL_TABS.at(size_t(tab));
    if (!SMGui01_Table->gameLayer) return false;
    if (tab != TAB_MARCH && !mayLeaveMarch()) return false;
    if (refused(feature.whyShut())) return false;
    Layout& screen = *SMGui01_Table->gameLayer;
    const NodePtr parent = screen.child("tabContent");
    if (opened->tab != tab || opened->layer->parent() != parent.get()) {
        const NodePtr layer = open ? open(parent) : feature.open(parent);
        if (!layer) return false;
        if (opened->layer.lock() != layer) opened->layer->remove();
        screen.play("tabAppears");
        if (std::exchange(*opened, {tab, layer}).tab == TAB_MARCH && tab != TAB_MARCH) step10211();
    }
    director().multiTouch = tab == TAB_MARCH;
    if (tab != TAB_MINE) SMGui01_Table->isOpenMultiTouch = tab == TAB_MARCH;
    for (int other = 1; other <= TABS; ++other) tabButton(other)->selected = other == tab;
    return true;
}

bool openChallenges(HubTab first) {
    return openMainTab(TAB_CHALLENGES, [first](const NodePtr& parent) { return InstanceLayer_init(parent, first); });
}

void refreshMainSceneFunc() {
    if (!SMGui01_Table->gameLayer) return;
    SMGui01_Table->gameLayer->child("toTown")->visible = knowsTown();
    SMGui01_Table->gameLayer->child("townPoint")->visible = knowsTown() && isMainScreenRewardDue();
    auto menu = SMGui01_Table->gameLayer->child("DownLayer");
    for (int tab = 1; tab <= TABS; ++tab) {
        // The challenge hub is the tab with the arena, the trials and the tower. Its lock disappears as soon as the
        // guide's task for the arena can be accepted.
        const bool locked = tab == TAB_CHALLENGES ? GetBasicInfo().unit.RookieStep < STEP_ARENA
                                                  : !ALL_TABS[size_t(tab)].whyShut().empty();
        menu->child("lock" + std::to_string(tab))->visible = locked;
    }
}

void SMGui01_refreshRedPoint() {
    if (!SMGui01_Table->gameLayer) return;
    auto ways = SMGui01_Table->gameLayer->child("ways"), menu = SMGui01_Table->gameLayer->child("DownLayer");
    ways->child("menuPoint")->visible = GetIsShowRedPoint_Building(MainLayer_Menu);
    ways->child("taskPoint")->visible = GetIsShowRedPoint_Building(MainLayer_Task);
    ways->child("signPoint")->visible = GetIsShowRedPoint_Building(MainLayer_Sign);
    ways->child("warPoint")->visible = !warRests() && (warSalaryIsDue() || anyWarTaskDone());
    ways->child("bagPoint")->visible = GetIsShowRedPoint_Bag();
    for (int tab = 1; tab <= TABS; ++tab)
        menu->child("tabPoint" + std::to_string(tab))->visible =
            GetIsShowRedPoint_Building(ALL_TABS[size_t(tab)].redPoint);
}

void refreshMainSceneButton(bool enabled) {
    if (!SMGui01_Table->gameLayer) return;
    for (int tab = 1; tab <= TABS; ++tab) {
        tabButton(tab)->enabled = enabled;
        tabButton(tab)->selected = tab == TAB_MARCH;
    }
    for (const char* button : {"info", "chat"}) SMGui01_Table->gameLayer->child<Button>(button)->enabled = enabled;
}

void loadMainScene() {
    loadSpeedUp();
    for (int tab = TAB_MARCH; tab <= TAB_MINE; ++tab)
        bindHandler(ALL_TABS[size_t(tab)].handler, [tab](Node&) { openMainTab(tab); });
    bindHandler("SMGui0113_01", [](Node&) {
        if (openMainTab(TAB_MARCH)) showGoFightLayer();
    });
    bindHandler("QVMenu0122_01", [](Node&) {
        if (!gWorldData->isPause) gWorldData->startEnsignAnima(CardGroupFriend, chosenEnsignSkill());
    });
    bindHandler("SMGui01_02", [](Node&) {
        if (mayLeaveMarch()) enterCountryWar();
    });
    bindHandler("SMGui01_03", [](Node&) { QuestLayer_init(); });
    bindHandler("SMGui01_04", [](Node&) { DailyCheckLayer_init(); });
    bindHandler("SMGui01_05", [](Node&) { BagLayer_init(); });
    bindHandler("SMGui0105_01", [](Node&) { ChatLayer_init(); });
    bindHandler("SMGui0103_01", [](Node&) { showCountryInfo(GetBasicInfo().unit.Country); });
    bindHandler("toTown", [](Node&) {
        if (mayLeaveMarch()) gui01_init();
    });
    bindHandler("buyGold", [](Node&) { ShowBuyGoldTip(); });
    bindHandler("SMGui01_01", [](Node&) { SMGui01_01(); });
    bindHandler("QVMenu01_17", [](Node&) { gui35Init(); });  // called by a tap on the player's portrait
}
