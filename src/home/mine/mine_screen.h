// The gold mine: a cave between the main screen's bars. `openMainTab(TAB_MINE)` is the way in.
#pragma once

#include "engine/node.h"

// Builds it in `parent` and gives its layer.
NodePtr MineLayer_init(const NodePtr& parent);

enum MineHelpPage { MINE_HELP = 1, HUNT_HELP };
void showMineHelp(MineHelpPage page);

Vec2 getIknowMenuPoint();  // for the guide

void loadMineScreen();
