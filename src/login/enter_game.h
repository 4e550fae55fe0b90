// From the login scene into the game, once the player's data has arrived.
#pragma once

// Called with each answer that brings the data; later ones, after a reconnection, change nothing.
void EnterGameScene();
// The second half: what the device remembers of this player, then his name and portrait or the main scene.
void enterWithAccount();

// The identifier under which the analytics service knows the account's device.
std::string GetTDAccountDeviceID();
