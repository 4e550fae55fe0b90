// Sets up the guide at the start.
#include "quests/guide/guide_popup.h"

void loadGuide() { loadGuidePopup(); }
