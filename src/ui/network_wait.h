// Overlays that block touches while the client waits for the server.
#pragma once

#include "runtime/declared.h"

struct NetworkWait {
    bool networking = false;  // a request waits for its answer
    bool relogin = false;     // the connection is being brought back
};
inline Declared<NetworkWait> networkWait;

inline void ShowNetWorking() { networkWait->networking = true; }
inline void CloseNetWorking() { networkWait->networking = false; }
inline void ShowReloginTip() { networkWait->relogin = true; }
inline void CloseReloginTip() { networkWait->relogin = false; }
