// The older campaign's map of a chapter with its stages.
#pragma once

// Switches to its scene, on the page and in the mode of that mission. `ready` runs once it is on the screen. With
// `passed` it celebrates the chapter's end.
void gui21Init(int64_t mission = 0, std::function<void()> ready = {}, bool passed = false);
