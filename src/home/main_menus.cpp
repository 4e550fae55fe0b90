// The menus of the main screen: which features are open, and the way into each.
#include "battle/world.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "heroes/hero_layer.h"
#include "home/hangup_layer.h"
#include "home/main_scene.h"
#include "home/speed_up.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "profile/red_points.h"
#include "quests/guide_state.h"
#include "ui/features.h"
#include "ui/purchases.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

constexpr int TABS = 6;

// Why a feature is still shut; none once it is open.
const char* heroesShut(const BasicRecord& player) {
    return player.RookieStep < 1004 ? "需通关第五关后方可进入，主公加油！" : nullptr;
}
const char* hangupShut(const BasicRecord& player) {
    return checkOpenHangUp(player) ? nullptr : "需完成武将升级后方可进入，主公加油！";
}
const char* itemsShut(const BasicRecord& player) {
    if (player.RookieStep < 1036 || !CheckOpenItem(player)) return "需通关第100关后方可进入，主公加油！";
    return player.RookieStep == 1036 && !GuideTipTable->hasReceived ? "需接取开启装备任务方可进入，主公加油！" : nullptr;
}
const char* challengesShut(const BasicRecord& player) {
    if (player.RookieStep < 1025) return "完成武将勋章强化任务后开启";
    return CheckOpenSLT(player, GuideTipTable->hasReceived) ? nullptr : "需接取竞技场PK任务后开启";
}
const char* neverShut(const BasicRecord&) { return nullptr; }

struct Tab {
    const char* (*shut)(const BasicRecord& player);
    std::shared_ptr<Node> (*open)(const NodePtr& parent);  // none for a feature that isn't there yet
    int redPoint;
};
const std::array<Tab, TABS + 1> ALL_TABS{{
    {},
    {neverShut,      nullptr, MainLayer_March},
    {heroesShut,     CardLayer_init, MainLayer_Card},
    {hangupShut,     HangupLayer_init, MainLayer_Hangup},
    {itemsShut,      nullptr, MainLayer_Item},
    {challengesShut, nullptr, MainLayer_SL},
    {neverShut,      nullptr, MainLayer_Shop},
}};

struct OpenTab {
    int tab = 0;
    Ref<Node> layer;
};
Declared<OpenTab> opened;

std::shared_ptr<Button> tabButton(int tab) { return SMGui01_Table->gameLayer->child<Button>("mainTab" + std::to_string(tab)); }

}  // namespace

NodePtr openedTab(int tab) { return opened->tab == tab ? opened->layer.lock() : nullptr; }

// The gate comes first: a refusal changes nothing.
void openMainTab(int tab, const Button* sender) {
    if (const char* why = ALL_TABS[size_t(tab)].shut(GetBasicInfo().unit)) return showTip(why);
    if (sender && sender->selected) return;
    if (!ALL_TABS[size_t(tab)].open) return showNotOpenYet();
    director().multiTouch = SMGui01_Table->isOpenMultiTouch = tab == TAB_MARCH;
    for (int other = 1; other <= TABS; ++other) tabButton(other)->selected = other == tab;
    if (openedTab(tab)) return;
    if (auto layer = opened->layer.lock()) layer->remove();
    opened->tab = tab;
    opened->layer = ALL_TABS[size_t(tab)].open(SMGui01_Table->gameLayer->child("content"));
}

void refreshMainSceneFunc() {
    const BasicRecord& player = GetBasicInfo().unit;
    const bool locked[] = {false, player.RookieStep < 1004, !checkOpenHangUp(player), bool(itemsShut(player)), player.RookieStep < 1025, false};
    for (int tab = 1; tab <= TABS; ++tab)
        SMGui01_Table->gameLayer->child("lock" + std::to_string(tab))->visible = locked[tab - 1];
}

// No point leads to a feature that isn't there yet.
void SMGui01_refreshRedPoint() {
    Node& screen = *SMGui01_Table->gameLayer;
    screen.child("menuPoint")->visible = GetIsShowRedPoint_Building(MainLayer_Menu);
    screen.child("taskPoint")->visible = hasOpener("QuestLayer_init") && GetIsShowRedPoint_Building(MainLayer_Task);
    screen.child("signPoint")->visible = hasOpener("DailyCheckLayer_init") && GetIsShowRedPoint_Building(MainLayer_Sign);
    for (int tab = 1; tab <= TABS; ++tab) {
        const Tab& feature = ALL_TABS[size_t(tab)];
        screen.child("tabPoint" + std::to_string(tab))->visible = feature.open && GetIsShowRedPoint_Building(feature.redPoint);
    }
}

void refreshMainSceneButton(bool enabled) {
    for (int tab = 1; tab <= TABS; ++tab) {
        tabButton(tab)->enabled = enabled;
        tabButton(tab)->selected = tab == TAB_MARCH;
    }
    SMGui01_Table->gameLayer->child<Button>("info")->enabled = enabled;
}

// ---- The side menu

static void openSideMenu(Node&) {
    const BasicRecord& player = GetBasicInfo().unit;
    auto menu = openWindow("SMGui10", "SMGui10");
    menu->child("mailPoint")->visible = redPoints->mail;
    menu->child("friendsPoint")->visible = player.HistoryMaxMap >= 100151 && GetIsShowRedPoint_Social();
}

static void closeSideMenu() { mGuiMgr.popGuiByName("SMGui10"); }

static void openFriends(Node&) {
    if (GetBasicInfo().unit.HistoryMaxMap < 100101) return showTip("需通关第100关后方可开启，主公加油！");
    closeSideMenu();
    goTo("FriendLayer_init");
}

// A button that leads to a screen by its entry.
static void leadTo(const char* handler, const char* entry, bool fromSideMenu = false) {
    bindHandler(handler, [=](Node&) {
        if (fromSideMenu) closeSideMenu();
        goTo(entry);
    });
}

void loadMainScene() {
    loadHangupLayer();
    loadSpeedUp();
    for (int tab = 1; tab <= TABS; ++tab)
        bindHandler("SMGui0107_0" + std::to_string(tab), [tab](Node& sender) { openMainTab(tab, dynamic_cast<Button*>(&sender)); });
    bindHandler("QVMenu0122_01", [](Node&) {
        if (!gWorldData->isPause) gWorldData->startEnsignAnima(CardGroupFriend, Ensign_Atk_Skill);
    });
    leadTo("SMGui01_02", "CountryWarLayer_init");
    leadTo("SMGui01_03", "QuestLayer_init");
    leadTo("SMGui01_04", "DailyCheckLayer_init");
    leadTo("SMGui01_05", "BagLayer_init");
    leadTo("SMGui0105_01", "ChatLayer_init");
    leadTo("SMGui0103_01", "showCountryInfo");
    bindHandler("buyGold", [](Node&) { ShowBuyGoldTip(); });
    bindHandler("buyMoney", [](Node&) { ShowBuyMoneyTip(); });

    bindHandler("SMGui01_01", openSideMenu);
    leadTo("SMGui10_03", "MailLayer_init", true);
    leadTo("SMGui10_05", "SMGui0129Init");
    bindHandler("SMGui10_06", openFriends);
    leadTo("SMGui10_09", "SettingLayer_init", true);
    for (const char* shut : {"SMGui10_02", "SMGui10_04", "SMGui10_07", "SMGui10_08"})
        bindHandler(shut, [](Node&) { showNotOpenYet(); });
}
