#include "profile/army_mgr.h"

#include "profile/basic_info.h"
#include "ui/strength_change.h"
#include "ui/window_stack.h"

// The tip spans all changes since the last one. It waits until the player is back at a first window over the main screen.
void armyMgr::HandleUpdateTopStrengthCallback(int64_t, const Value& extra) {
    if (GetBasicInfo().unit.RookieStep <= 1001) return void(topStrength->IsUpdateTopStrength = false);
    if (!topStrength->IsUpdateTopStrength) topStrength->TopStrength_Old = integer(field(extra, "before"));
    topStrength->TopStrength_New = integer(field(extra, "after"));
    topStrength->IsUpdateTopStrength = true;
    if (mGuiMgr.size() == 2 && mGuiMgr.windows[1].name == "SMGui08") ShowTopStrengthUpdateTip();
}

void ShowTopStrengthUpdateTip() {
    if (std::exchange(topStrength->IsUpdateTopStrength, false))
        ShowFightChangeTip(topStrength->TopStrength_Old, topStrength->TopStrength_New);
}

void loadArmyMgr() {
    armyMgr::construct();
    armyMgr::registerNotify("init");
    armyMgr::registerNotify("updateTop", &armyMgr::HandleUpdateTopStrengthCallback);
}
