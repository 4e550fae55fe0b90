// Registers the guide at startup.
#include "quests/guide/guide_popup.h"
#include "quests/guide/guide_run.h"

void loadGuide() {
    loadGuidePopup();
    loadGuideRun();
}
