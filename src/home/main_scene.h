// The main battle screen, and the way to it from everywhere.
#pragma once

// Ends the running fight and opens the main screen. `ready` runs when it stands.
void gotoMainScene(int64_t instanceType = 0, std::function<void()> ready = {});
