// The gold mine, a cave between the upper and lower bars of the main screen. Open it with `openMainTab(TAB_MINE)`.
#pragma once

#include "engine/widgets.h"

// Builds the mine in `parent` and returns its layer.
NodePtr MineLayer_init(const NodePtr& parent);

enum MineHelpPage { MINE_HELP = 1, HUNT_HELP };
void showMineHelp(MineHelpPage page);

std::shared_ptr<Button> getIknowMenuPoint();  // the button 我知道了 ("I see"), at which the guide points

void loadMineScreen();
