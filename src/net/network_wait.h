// The overlays that block touches while the client waits for the server. The code that sends and receives messages
// calls these functions, and `dialogs/waiting.cpp` sets them at startup.
#pragma once

// Shown while a request waits for its answer. Each answer closes the overlay.
inline std::function<void()> ShowNetWorking = [] {}, CloseNetWorking = [] {};
// Shown while the client reconnects, for at most 5 seconds.
inline std::function<void()> ShowReloginTip = [] {}, CloseReloginTip = [] {};
// True while one of these overlays is visible. Screens pause their timed updates then.
inline std::function<bool()> StopShowCloseTip = [] { return false; };
