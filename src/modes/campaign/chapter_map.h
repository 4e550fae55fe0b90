// The older campaign's map of a chapter with its stages.
#pragma once

// Switches to its scene, on the page and in the mode of that mission; without one at the normal frontier. `ready` runs
// once it is on the screen. With `passed` it celebrates the chapter's end first.
void gui21Init(int64_t mission = 0, std::function<void()> ready = {}, bool passed = false);
// Turns the open map to a mission of that mode, or to the mode's frontier.
void updatePage(int64_t mode, int64_t mission = 0);
