// Registers the player's own records and settings at startup.
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/name_dialogs.h"
#include "profile/player_base.h"
#include "profile/settings_screens.h"
#include "profile/special_data.h"

void loadProfile() {
    loadPlayerBase();
    loadBasicInfo();
    loadArmyMgr();
    loadSpecialData();
    loadCooldown();
    loadSettingsScreens();
    loadNameDialogs();
}
