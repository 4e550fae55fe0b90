// The main battle screen: the endless fight above, one feature's layer at a time below, and the way to it from everywhere.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "runtime/declared.h"

// Ends the running fight and opens the main screen. `previousMode` is the kind of fight that the player comes from; it decides
// which tab opens. `ready` runs when all stands.
void gotoMainScene(int64_t previousMode = 0, std::function<void()> ready = {});

struct MainSceneTable {
    Ref<Layout> gameLayer;  // none while another scene runs
    bool isOpenMultiTouch = false;  // the conquest map is open; popups give multi-touch back to it
};
inline Declared<MainSceneTable> SMGui01_Table;

// ---- Redrawn after changes of currencies, level or line-up (main_top.cpp)
void refreshMainSceneTopBar();
void refreshMainSceneFaceImage();
void SMGui01_refreshHeadInfo();
void refreshMainSceneNodes(bool visible);  // everything that stands around the fight
std::string currencyText(int64_t amount);  // from a million on in 万, cut to one decimal

// ---- Menus (main_menus.cpp). Without a sender a tab always opens.
enum MainTab { TAB_MARCH = 1, TAB_HEROES, TAB_HANGUP, TAB_ITEMS, TAB_CHALLENGES, TAB_SHOP };
void openMainTab(int tab, const Button* sender = nullptr);
NodePtr openedTab(int tab);  // its layer; none unless it is the open one
void refreshMainSceneFunc();          // the locks
void refreshMainSceneButton(bool enabled);

void loadMainScene();
