// Registers the guide's windows at startup, and the function that starts its next step.
#include "quests/guide/guide_popup.h"
#include "quests/guide/guide_run.h"

void loadGuide() {
    loadGuidePopup();
    loadGuideRun();
}
