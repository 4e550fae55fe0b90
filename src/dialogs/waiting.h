// Overlays that block touches while the client waits for the server, and messages about the network.
#pragma once

#include "engine/layout.h"
#include "net/network_wait.h"

// Shows the overlay with the walking figure. `name` is its name on the window stack. The caller removes it.
std::shared_ptr<Layout> showWaiting(const std::string& name, double unseenSeconds = 0);

inline Ref<Layout> NetWorkingNode;  // the overlay of the current request, if there is one

void NetReconnectCallBack(bool success);  // called when an attempt to reconnect to the server has ended

void ShowStrongNetTip();  // says that the network is weak
// Says that the device's clock is wrong. The message stays until a check finds the clock right.
void ShowTimeErrorTip();
void CloseTimeErrorTip();
// Asks for the server's time and compares it. If the game's time differs by an hour, the device's clock was changed
// after the login.
void OnCheckServerTime();
void CheckCurrentTimeAndServerTime(int64_t serverTime);

void loadNetworkWait();
