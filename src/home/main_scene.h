// The main battle screen: the endless fight above, one feature's layer at a time below, and the way to it from
// everywhere.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/value.h"
#include "modes/mission_types.h"
#include "runtime/declared.h"

// Ends the running fight and opens the main screen. `previousMode` is the kind of fight that the player comes from; it
// decides which tab opens. `ready` runs when all stands.
void gotoMainScene(MissionType previousMode = MissionType_None, std::function<void()> ready = {});
// Stops what goes on when the screen is left: the check of the gold mine. Its other timers end with it.
void EndSMGui01Schedule();

struct MainSceneTable {
    Ref<Layout> gameLayer;          // none while another scene runs
    bool isOpenMultiTouch = false;  // the conquest map is open; popups give multi-touch back to it
};
inline Declared<MainSceneTable> SMGui01_Table;

// Layers that are built once and come back with their tab, for as long as the screen stands. The first one of a key
// stays.
void pushCacheLayer(const std::string& key, const std::shared_ptr<Layout>& layer);
std::shared_ptr<Layout> popCacheLayer(const std::string& key);  // it stays in the cache; none if there is none

// ---- What stands around the fight (main_top.cpp). Nothing happens while another scene runs.
void refreshMainSceneTopBar();  // after a change of currencies, level or line-up
void SMGui01_refreshHeadInfo();
inline void refreshMainSceneFaceImage() { SMGui01_refreshHeadInfo(); }
void Gui01RefreshLevel();  // and the country
void refreshMainSceneNodes(bool visible);
void showMainSceneEnsign(bool visible);
inline void showSoulMenu(bool visible) { showMainSceneEnsign(visible); }
void refreshEnsignPanel();  // each frame: how far the dragon soul has recovered
// Where won idle gold flies to: the purse of the open hero or idle tab, in the scene.
std::optional<Vec2> getTempIconSpritePoint();
void SMGui01DropIconAnimation(const std::string& amount);  // rises from that purse
void SMGui01DropItemIconAnimation(const Value& rewards);   // names the first of a list of [id, count]
void rollNextLine();                                       // a notice, else chat, else a hint

// ---- Menus (main_menus.cpp). The gold mine has no button, and covers the whole screen.
enum MainTab { TAB_MARCH = 1, TAB_HEROES, TAB_HANGUP, TAB_ITEMS, TAB_CHALLENGES, TAB_SHOP, TAB_MINE };
// False, with the reason as a toast, where it stays shut.
bool openMainTab(int tab);
NodePtr openedTab(int tab);   // its layer; none unless it is the open one
void refreshMainSceneFunc();  // the locks
void SMGui01_refreshRedPoint();
void refreshMainSceneButton(bool enabled);

void loadMainScene();
