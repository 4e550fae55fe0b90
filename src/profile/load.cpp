// Sets up the player's own data at startup. Registers the handlers of the server's answers about the name, currencies,
// line-ups and timed events. Also registers the settings and name dialogs, so that tours and tests can open them.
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
