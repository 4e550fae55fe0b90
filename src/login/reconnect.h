// Restores a login after a lost connection, a silent server, or the player's absence.
#pragma once

#include "net/connection.h"

// Ends a login attempt that got no answer for 15 seconds. The game calls this function in every frame.
void NetCacheLoop();

void OnEnterBackground();
void OnEnterForeground();
// Called when the device has slept with the game open. That time doesn't count as the player's absence, so they find
// the game as they left it.
void deviceHasSlept(int64_t seconds);
// Asks the server for its time, which the game uses.
void clockHasChanged();
// Set to true when the game's page in the store is opened. `goStoreCallback` is called if the player stays there for at
// least 20 seconds.
inline bool goingAppStore = false;
inline Slot<> goStoreCallback;

void loadReconnect();  // registers the steps of reconnections and logins
