// Brings a login back that was interrupted: by a lost connection, by silence, or by the player's absence.
#pragma once

#include "net/connection.h"

// Gives up an attempt that has heard nothing for 15 s. Runs with every "NetDataLoop".
void NetCacheLoop();

void OnEnterBackground();
void OnEnterForeground();
// Called when the device has slept with the game open. The player finds the game as it was, so this time doesn't count
// as an absence from it.
void deviceHasSlept(int64_t seconds);
// Asks for the server's time, by which the game sets its own.
void clockHasChanged();
// Set with opening the game's page in the store. The callback runs if the player stays there for 20 s or longer.
inline bool goingAppStore = false;
inline Slot<> goStoreCallback;

void loadReconnect();  // and the other steps of a login
