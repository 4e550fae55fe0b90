#include "home/town/town_menus.h"

#include "dialogs/purchases.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/older/handbook.h"
#include "heroes/older/hero_list.h"
#include "home/town/town_screen.h"
#include "items/older/older_bag.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "quests/guide/gates.h"
#include "quests/older/older_tasks.h"
#include "social/friend_list.h"
#include "social/older/friends_list.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

// Returns the top bar that a button belongs to; null for a button of the town itself.
Layout* barOf(Node& button) {
    for (Node* above = &button; above; above = above->parent())
        if (auto* layout = dynamic_cast<Layout*>(above); layout && layout->file == "TopBar") return layout;
    return nullptr;
}

// Opens or closes the menu of a top bar. While the menu is open, the bar is drawn over its screen.
void unfoldBarMenu(Layout& bar, bool unfolded) {
    bar.z = unfolded;
    bar.child<Button>("toggle")->selected = bar.child("menu")->visible = unfolded;
    if (unfolded) bar.play("Timeline2");
}

void bindMenuButton(const char* handler, void (*go)()) {
    bindHandler(handler, [go](Node& button) {
        if (Layout* bar = barOf(button)) unfoldBarMenu(*bar, false);
        RunRookieAtferMn();
        go();
    });
}

}  // namespace

std::string whyTownFriendsAreShut() {
    return GetRoleLV() < OpenLv_Social ? "主公" + std::to_string(OpenLv_Social) + "级后开启" : "";
}

void openFriends() {
    if (refused(whyTownFriendsAreShut())) return;
    gui40Init();
    if (getFriendsNum() == 0) QVMenu40_01(4);
}

void foldMenu(Layout& bar) { unfoldBarMenu(bar, false); }

void loadTownMenus() {
    bindHandler("QVMenu01_04", [](Node& button) {
        if (Layout* bar = barOf(button)) unfoldBarMenu(*bar, !bar->child("menu")->visible);
        RunRookieAtferMn();
    });
    bindMenuButton("QVMenu01_01", ShowBuyStaminaTip);
    bindMenuButton("QVMenu01_02", ShowBuyMoneyTip);
    bindMenuButton("QVMenu01_03", ShowBuyGoldTip);
    bindMenuButton("QVMenu01_05_", gui20Init);
    bindMenuButton("QVMenu01_06___",
                   [] { normalFrontier() > OpenMap_Task2 ? gui15Init() : showTip("通关征战2-1开启"); });
    bindMenuButton("QVMenu01_07", openFriends);
    bindMenuButton("QVMenu01_08", [] { gui07Init(); });
    bindMenuButton("QVMenu01_21", [] { gui74Init(); });
    bindMenuButton("QVMenu0101_03", QVMenu0101_03);
}
