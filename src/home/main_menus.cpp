// The menus of the main screen: which features are open, and the way into each.
#include "battle/view/battle_loading.h"
#include "battle/world.h"
#include "dialogs/purchases.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "guild/war/country_war_requests.h"
#include "heroes/hero_layer.h"
#include "home/hangup_layer.h"
#include "home/main_scene.h"
#include "home/speed_up.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "profile/red_points.h"
#include "quests/guide/guide_state.h"
#include "ui/features.h"
#include "ui/scene.h"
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
    return player.RookieStep == 1036 && !GuideTipTable->hasReceived ? "需接取开启装备任务方可进入，主公加油！"
                                                                    : nullptr;
}
const char* challengesShut(const BasicRecord& player) {
    if (player.RookieStep < 1025) return "完成武将勋章强化任务后开启";
    return CheckOpenSLT(player, GuideTipTable->hasReceived) ? nullptr : "需接取竞技场PK任务后开启";
}
const char* mineShut(const BasicRecord& player) {
    if (!CheckOpenJK(player)) return "需通关第90关后方可进入，主公加油！";
    return opensWithStep(1034) ? nullptr : "需接取开启金矿任务后方可进入，主公加油！";
}
const char* neverShut(const BasicRecord&) { return nullptr; }

struct Tab {
    const char* handler;
    const char* (*shut)(const BasicRecord& player);
    NodePtr (*open)(const NodePtr& parent);  // none for a feature that isn't there yet
    int redPoint;
};
// clang-format off
const std::array<Tab, TAB_MINE + 1> ALL_TABS{{
    {},
    {"SMGui0107_01", neverShut,      nullptr,          MainLayer_March},
    {"SMGui0107_02", heroesShut,     CardLayer_init,   MainLayer_Card},
    {"SMGui0107_03", hangupShut,     HangupLayer_init, MainLayer_Hangup},
    {"SMGui0107_04", itemsShut,      nullptr,          MainLayer_Item},
    {"SMGui0107_05", challengesShut, nullptr,          MainLayer_SL},
    {"SMGui0107_06", neverShut,      nullptr,          MainLayer_Shop},
    {"SMGui3001_01", mineShut,       nullptr,          0},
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

bool mainTabExists(int tab) { return ALL_TABS.at(size_t(tab)).open; }

// A cached layer outlives its place on the screen.
NodePtr openedTab(int tab) { return opened->tab == tab && opened->layer->parent() ? opened->layer.lock() : nullptr; }

// The gate comes first: a refusal changes nothing.
bool openMainTab(int tab) {
    const Tab& feature = ALL_TABS.at(size_t(tab));
    if (!SMGui01_Table->gameLayer) return false;
    if (const char* why = feature.shut(GetBasicInfo().unit)) return showTip(why), false;
    if (!feature.open) return showNotOpenYet(), false;
    director().multiTouch = tab == TAB_MARCH;
    if (tab != TAB_MINE) SMGui01_Table->isOpenMultiTouch = tab == TAB_MARCH;
    for (int other = 1; other <= TABS; ++other) tabButton(other)->selected = other == tab;
    Layout& screen = *SMGui01_Table->gameLayer;
    const NodePtr parent = tab == TAB_MINE ? screen.parent()->shared_from_this() : screen.child("tabContent");
    if (opened->tab == tab && opened->layer->parent() == parent.get()) return true;
    opened->layer->remove();
    *opened = {tab, feature.open(parent)};
    return true;
}

void refreshMainSceneFunc() {
    if (!SMGui01_Table->gameLayer) return;
    const BasicRecord& player = GetBasicInfo().unit;
    auto menu = SMGui01_Table->gameLayer->child("DownLayer");
    for (int tab = 1; tab <= TABS; ++tab) {
        // The hub loses its lock as soon as its task can be taken.
        const bool locked = tab == TAB_CHALLENGES ? player.RookieStep < 1025 : bool(ALL_TABS[size_t(tab)].shut(player));
        menu->child("lock" + std::to_string(tab))->visible = locked;
    }
}

// No point leads to a feature that isn't there yet.
void SMGui01_refreshRedPoint() {
    if (!SMGui01_Table->gameLayer) return;
    auto ways = SMGui01_Table->gameLayer->child("ways"), menu = SMGui01_Table->gameLayer->child("DownLayer");
    ways->child("menuPoint")->visible = hasOpener("MailLayer_init") && GetIsShowRedPoint_Building(MainLayer_Menu);
    ways->child("taskPoint")->visible = hasOpener("QuestLayer_init") && GetIsShowRedPoint_Building(MainLayer_Task);
    ways->child("signPoint")->visible = hasOpener("DailyCheckLayer_init") && GetIsShowRedPoint_Building(MainLayer_Sign);
    for (int tab = 1; tab <= TABS; ++tab)
        menu->child("tabPoint" + std::to_string(tab))->visible =
            mainTabExists(tab) && GetIsShowRedPoint_Building(ALL_TABS[size_t(tab)].redPoint);
}

void refreshMainSceneButton(bool enabled) {
    if (!SMGui01_Table->gameLayer) return;
    for (int tab = 1; tab <= TABS; ++tab) {
        tabButton(tab)->enabled = enabled;
        tabButton(tab)->selected = tab == TAB_MARCH;
    }
    for (const char* button : {"info", "chat"}) SMGui01_Table->gameLayer->child<Button>(button)->enabled = enabled;
}

// The stage run goes on until the server has let the player in.
static void enterCountryWar(Node&) {
    if (!hasOpener("CountryWarLayer_init")) return showNotOpenYet();
    auto openMap = [](const Value& cities) {
        GameScene_end();
        switchScene("countryWarScene", [&](Node&) { openScreen("CountryWarLayer_init", {cities.dump()}); });
    };
    if (GetCooldownMgr().GetCoolDownInfoByID(COOL_COUNTRYWAR_COUNTRY)) {
        getAllCityInfoCallback.fillOnce(openMap);
        getAllCityInfo();
    } else {
        joinCountryWarCallback.fillOnce(openMap);
        joinCountryWar();
    }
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
    for (int tab = TAB_MARCH; tab <= TAB_MINE; ++tab)
        bindHandler(ALL_TABS[size_t(tab)].handler, [tab](Node&) { openMainTab(tab); });
    bindHandler("SMGui0113_01", [](Node&) {
        if (openMainTab(TAB_MARCH)) goTo("showGoFightLayer");
    });
    bindHandler("QVMenu0122_01", [](Node&) {
        if (!gWorldData->isPause) gWorldData->startEnsignAnima(CardGroupFriend, Ensign_Atk_Skill);
    });
    bindHandler("SMGui01_02", enterCountryWar);
    leadTo("SMGui01_03", "QuestLayer_init");
    leadTo("SMGui01_04", "DailyCheckLayer_init");
    leadTo("SMGui01_05", "BagLayer_init");
    leadTo("SMGui0105_01", "ChatLayer_init");
    leadTo("SMGui0103_01", "showCountryInfo");
    bindHandler("buyGold", [](Node&) { ShowBuyGoldTip(); });
    bindHandler("buyMoney", [](Node&) { ShowBuyMoneyTip(); });

    bindHandler("SMGui01_01", openSideMenu);
    bindHandler("SMGui10_01", [](Node&) { closeSideMenu(); });
    leadTo("SMGui10_03", "MailLayer_init", true);
    leadTo("SMGui10_05", "SMGui0129Init");
    bindHandler("SMGui10_06", openFriends);
    leadTo("SMGui10_09", "SettingLayer_init", true);
    for (const char* shut : {"SMGui10_02", "SMGui10_04", "SMGui10_07", "SMGui10_08"})
        bindHandler(shut, [](Node&) { showNotOpenYet(); });
}
