// Updates that appear while the game runs: fetched silently, offered in a popup, or forced on the login scene. Their
// files count from the next start on.
#pragma once

enum UpdateState {
    UPDATE_SILENT = 2,   // and all below
    UPDATE_OFFERED = 3,  // and all above that have no name: the player starts it
    UPDATE_FORCED = 5,   // nobody enters the game before the restart
    UPDATE_NEW_APP = 10  // and all above
};
inline int g_currNetVersion = 0;  // of the update that was found last
inline std::string ANNOUNCEMENT;  // what it brings

// From the end of the loader until the next start the version service is asked once a minute.
void watchForUpdates();
void stopWatchingForUpdates();

// The popup of the update that is offered, or of the reward for having updated.
void Login08_init(bool rewardMode = false);
void Login08_close();

void loadLiveUpdate();
