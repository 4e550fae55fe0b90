// The main screen. Its upper half shows the endless fight, its lower half the tab of one feature.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/value.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/mission_types.h"
#include "runtime/declared.h"

// Ends the running fight and opens the main screen. `previousMode` is the kind of fight that the player comes from; it
// decides which tab opens. `ready` is called when the screen is complete.
void gotoMainScene(MissionType previousMode = MissionType_None, std::function<void()> ready = {});
// Stops the regular check of the gold mine, which continues when the player leaves the screen. All other timers end
// with the screen.
void EndSMGui01Schedule();

struct MainSceneTable {
    Ref<Layout> gameLayer;  // the main screen's layer; null while another scene runs
    // True while the conquest map is open, which needs two fingers. Popups turn multi-touch off and use this to restore
    // it.
    bool isOpenMultiTouch = false;
};
inline Declared<MainSceneTable> SMGui01_Table;

// Keeps the layer of one of the main screen's tabs, so that it is reused when the tab opens again. The layers are kept
// until the main screen closes. A second layer with the same key is ignored.
void pushCacheLayer(const std::string& key, const std::shared_ptr<Layout>& layer);
// Returns a layer from the cache of tabs without removing it; null if there is none.
std::shared_ptr<Layout> popCacheLayer(const std::string& key);

// ---- The parts of the main screen around the fight (main_top.cpp). These functions do nothing while another scene
// runs
void refreshMainSceneTopBar();  // updates the top bar after a change of currencies, level or line-up
void SMGui01_refreshHeadInfo();
inline void refreshMainSceneFaceImage() { SMGui01_refreshHeadInfo(); }
void Gui01RefreshLevel();  // updates the player's level and country
void refreshMainSceneNodes(bool visible);
void showMainSceneEnsign(bool visible);
inline void showSoulMenu(bool visible) { showMainSceneEnsign(visible); }
void refreshEnsignPanel();  // shows how soon the dragon soul can use its skill again
// Returns where idle gold from the fight flies to: the balance on the open tab of heroes or idle tasks, in the scene's
// coordinates.
std::optional<Vec2> getTempIconSpritePoint();
void SMGui01DropIconAnimation(const std::string& amount);  // shows a gain of idle gold, which rises from the balance
// Shows the name of the first item that a fallen enemy has dropped. `rewards` is a list of [id, count].
void SMGui01DropItemIconAnimation(const Value& rewards);
void rollNextLine();  // shows the next line of news: a notice, else a chat message, else a hint

// ---- Menus (main_menus.cpp). The gold mine has no button in the menu and covers the whole screen
enum MainTab { TAB_MARCH = 1, TAB_HEROES, TAB_HANGUP, TAB_ITEMS, TAB_CHALLENGES, TAB_SHOP, TAB_MINE };
using TabOpener = std::function<NodePtr(const NodePtr& parent)>;
// Opens a tab with its usual view, or with the one that `open` builds. Returns false if the tab is locked, and shows
// the reason as a toast.
bool openMainTab(int tab, const TabOpener& open = {});
bool openChallenges(HubTab first);  // opens the challenge hub with one of its own tabs
NodePtr openedTab(int tab);         // the layer of a tab; null unless the tab is open
void refreshMainSceneFunc();        // updates the locks of the tabs and the button that leads to the town
void SMGui01_refreshRedPoint();
void refreshMainSceneButton(bool enabled);

void loadMainScene();
