// The banner of the main screen that shows the current guide task, and the buttons of that screen that the guide's
// finger points at.
#pragma once

#include "engine/widgets.h"

// Creates the banner. It updates itself, and disappears once every task and box has been claimed.
NodePtr makeGuideBanner();
bool guideHasBanner();
// Highlights the banner when the player has just passed the stage that a task waits for. This happens once for each
// task on each device.
void refreshGuideAnimationTip();

// ---- Buttons of the main screen; null while another scene runs
std::shared_ptr<Button> getRookieGuideMenuPoint();  // the banner
std::shared_ptr<Button> getMarchBreakPoint();       // the button that leads to the next guard boss
std::shared_ptr<Button> getAdvicePoint();           // the advice over the fight; also null before it is built
std::shared_ptr<Button> getSoulMenuPoint();
std::shared_ptr<Button> getDownMenuPoint(int tab);
