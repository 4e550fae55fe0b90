// The overlays that block touches while the client waits for the server. The code that sends and receives messages
// calls these functions, and `dialogs/waiting.cpp` sets them at startup.
#pragma once

// Show and close the overlay that is visible while a request waits for the server's answer. Each answer closes it.
inline std::function<void()> ShowNetWorking = [] {}, CloseNetWorking = [] {};
// Show and close the overlay that is visible while the client reconnects to the server, for at most 5 seconds.
inline std::function<void()> ShowReloginTip = [] {}, CloseReloginTip = [] {};
// True while an overlay that waits for the server is visible. Screens pause their timed updates then.
inline std::function<bool()> StopShowCloseTip = [] { return false; };
