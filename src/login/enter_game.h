// Leads from the login scene into the game after the player's data has arrived.
#pragma once

// Called whenever the player's data has arrived. Does nothing if the player is already in the game, for example after a
// reconnection.
void EnterGameScene();
// Continues the entry into the game: saves what the device remembers of the player, then opens the choice of a name or
// the first scene.
void enterWithAccount();

// Returns the id under which the analytics service knows the account's device.
std::string GetTDAccountDeviceID();
