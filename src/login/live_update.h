// Updates that appear while the game runs. They are downloaded silently, offered in a popup, or forced on the login
// scene. Their files are used from the next start on.
#pragma once

enum UpdateState {
    UPDATE_SILENT = 2,   // the update is downloaded without asking; all lower values mean the same
    UPDATE_OFFERED = 3,  // the player decides when the download starts; all higher values without a name mean the same
    UPDATE_FORCED = 5,   // nobody can enter the game before the restart
    UPDATE_NEW_APP = 10  // the player needs a new app; all higher values mean the same
};
inline int g_currNetVersion = 0;  // the state of the latest update that was found
inline std::string ANNOUNCEMENT;  // the update's announcement

// Asks the version service for updates once a minute, from the end of loading until the launcher starts again.
void watchForUpdates();
void stopWatchingForUpdates();

// Opens the popup of the offered update, or of the reward for having installed one.
void Login08_init(bool rewardMode = false);
void Login08_close();

void loadLiveUpdate();
