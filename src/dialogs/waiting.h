// Overlays that block touches while the client waits for the server, and what it says when the network fails.
#pragma once

#include "engine/layout.h"
#include "net/network_wait.h"

// The overlay with the walking figure, under a name of its own on the window stack. Its owner removes it.
std::shared_ptr<Layout> showWaiting(const std::string& name, double unseenSeconds = 0);

inline Ref<Layout> NetWorkingNode;  // the overlay of a request, while it stands

void NetReconnectCallBack(bool success);  // the host's word that the attempt has ended

void ShowStrongNetTip();  // the network is weak
// The device's clock is wrong: stays until the check finds it right.
void ShowTimeErrorTip();
void CloseTimeErrorTip();
// Asks for the server's time. The device's clock has moved since the login if the game's time is an hour off.
void OnCheckServerTime();
void CheckCurrentTimeAndServerTime(int64_t serverTime);

void loadNetworkWait();
