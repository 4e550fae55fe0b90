// The menus of the main screen: which features are open, and the way into each.
#include "engine/director.h"
#include "engine/handlers.h"
#include "home/main_scene.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "profile/red_points.h"
#include "quests/guide_state.h"
#include "ui/features.h"
#include "ui/toast.h"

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
    {heroesShut,     nullptr, MainLayer_Card},
    {hangupShut,     nullptr, MainLayer_Hangup},
    {itemsShut,      nullptr, MainLayer_Item},
    {challengesShut, nullptr, MainLayer_SL},
    {neverShut,      nullptr, MainLayer_Shop},
}};

struct OpenTab {
    int tab = 0;
    Ref<Node> layer;
};
Declared<OpenTab> opened;

std::shared_ptr<Button> tabButton(int tab) { return SMGui01_Table->gameLayer->child<Button>("tab" + std::to_string(tab)); }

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

void refreshMainSceneButton(bool enabled) {
    for (int tab = 1; tab <= TABS; ++tab) {
        tabButton(tab)->enabled = enabled;
        tabButton(tab)->selected = tab == TAB_MARCH;
    }
    SMGui01_Table->gameLayer->child<Button>("info")->enabled = enabled;
}

void loadMainScene() {
    for (int tab = 1; tab <= TABS; ++tab)
        bindHandler("SMGui0107_0" + std::to_string(tab), [tab](Node& sender) { openMainTab(tab, dynamic_cast<Button*>(&sender)); });
}
