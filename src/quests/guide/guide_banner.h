// The banner of the main screen that names the current guide task, and the buttons around it that the finger points at.
#pragma once

#include "engine/node.h"

// It follows the records by itself, and is gone once every task and box has been claimed.
NodePtr makeGuideBanner();
bool guideHasBanner();
// Draws the eye to it when the run has just passed the stage that a task waits for; once a task on a device.
void refreshGuideAnimationTip();

// ---- In the scene; {0, 0} while another one runs.
Vec2 getRookieGuideMenuPoint();  // the banner
Vec2 getMarchBreakPoint();       // the way to the next guard boss
Vec2 getSoulMenuPoint();
Vec2 getDownMenuPoint(int tab);
