// What the client does while it waits for the server. Whoever sends or receives says so here; the overlays, which block
// touches, are filled in at the start by `dialogs/waiting.cpp`.
#pragma once

// A request waits for its answer. Each answer closes it.
inline std::function<void()> ShowNetWorking = [] {}, CloseNetWorking = [] {};
// The connection is being brought back, for at most 5 seconds.
inline std::function<void()> ShowReloginTip = [] {}, CloseReloginTip = [] {};
// Whether any such overlay stands. Timed refreshes of screens wait meanwhile.
inline std::function<bool()> StopShowCloseTip = [] { return false; };
