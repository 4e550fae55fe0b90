// The conquest map, first tab of the main screen: cities, villages and their guard bosses.
#pragma once

#include "engine/node.h"

// Builds the tab in `parent` and gives its layer.
NodePtr MarchLayer_init(const NodePtr& parent);

// ---- On the open map, if there is one.
void freshMarchLayerNode();  // the run has moved: clouds may part

// The server has allowed the fight. Until its result has been seen, map and menus are locked.
void showBossComingAnima(int64_t key);
bool isFightingBoss();
bool mayLeaveMarch();  // false, with a toast, during such a fight: it would be lost

// ---- For the guide
Vec2 getGoldMineMenuPoint();
Vec2 getReviveMenuPoint();
void MineRookieRefreshScrollView(const std::function<void()>& then = {});

void loadConquestMap();
