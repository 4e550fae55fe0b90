// The banner of the main screen that shows the current guide task, and the positions of the buttons that the guide's
// finger points at.
#pragma once

#include "engine/node.h"

// Creates the banner. It updates itself, and disappears once every task and box has been claimed.
NodePtr makeGuideBanner();
bool guideHasBanner();
// Highlights the banner when the player has just passed the stage that a task waits for. This happens once for each
// task on each device.
void refreshGuideAnimationTip();

// ---- Positions in the scene of the main screen; {0, 0} while another scene runs
Vec2 getRookieGuideMenuPoint();  // the place of the banner
Vec2 getMarchBreakPoint();       // the button that leads to the next guard boss
Vec2 getSoulMenuPoint();
Vec2 getDownMenuPoint(int tab);
