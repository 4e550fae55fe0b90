// The main battle screen: the endless fight above, one feature's layer at a time below, and the way to it from everywhere.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "modes/mission_types.h"
#include "runtime/declared.h"
#include "runtime/value.h"

// Ends the running fight and opens the main screen. `previousMode` is the kind of fight that the player comes from; it decides
// which tab opens. `ready` runs when all stands.
void gotoMainScene(MissionType previousMode = MissionType_None, std::function<void()> ready = {});

struct MainSceneTable {
    Ref<Layout> gameLayer;          // none while another scene runs
    bool isOpenMultiTouch = false;  // the conquest map is open; popups give multi-touch back to it
    bool speedUpRuns = false;
};
inline Declared<MainSceneTable> SMGui01_Table;

// ---- What stands around the fight (main_top.cpp). Nothing happens while another scene runs.
void refreshMainSceneTopBar();  // after a change of currencies, level or line-up
void refreshMainSceneFaceImage();
void SMGui01_refreshHeadInfo();
void refreshMainSceneNodes(bool visible);
void showMainSceneEnsign(bool visible);
// Where won idle gold flies to: the purse of the open hero or idle tab, in the scene.
std::optional<Vec2> getTempIconSpritePoint();
void SMGui01DropIconAnimation(const std::string& amount);  // rises from that purse
void SMGui01DropItemIconAnimation(const Value& rewards);   // names the first of a list of [id, count]
void rollNextLine();                                       // of notices, else of hints

// ---- Menus (main_menus.cpp). Without a sender a tab always opens.
enum MainTab { TAB_MARCH = 1, TAB_HEROES, TAB_HANGUP, TAB_ITEMS, TAB_CHALLENGES, TAB_SHOP };
void openMainTab(int tab, const Button* sender = nullptr);
NodePtr openedTab(int tab);  // its layer; none unless it is the open one
void refreshMainSceneFunc();  // the locks
void SMGui01_refreshRedPoint();
void refreshMainSceneButton(bool enabled);

void loadMainScene();
