// The conquest map, the first tab of the main screen, with cities, villages and guard bosses.
#pragma once

#include "engine/widgets.h"

// Builds the tab in `parent` and returns its layer.
NodePtr MarchLayer_init(const NodePtr& parent);

// ---- Functions for the open map. They do nothing while it is closed
void freshMarchLayerNode();  // updates the map when the player has reached another stage

// Called when the server has allowed the fight against a guard boss. Map and menus are locked until the player has seen
// the result.
void showBossComingAnima(int64_t key);
bool isFightingBoss();
bool mayLeaveMarch();  // false during a fight against a guard boss, which would be lost; a toast says so

// ---- Functions for the guide: the buttons that it points at, and scrolling to the gold mine
std::shared_ptr<Button> getGoldMineMenuPoint();
std::shared_ptr<Button> getReviveMenuPoint();
void MineRookieRefreshScrollView(const std::function<void()>& then = {});

void loadConquestMap();
