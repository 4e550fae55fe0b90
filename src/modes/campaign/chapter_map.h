// The campaign's map, which shows the stages of one chapter.
#pragma once

// Opens the map at a mission, or at the furthest normal stage. `ready` is called when the map is on the screen. If
// `passed`, the end of the chapter is celebrated first.
void gui21Init(int64_t mission = 0, std::function<void()> ready = {}, bool passed = false);
// Shows a mission on the open map, or the mode's furthest stage.
void updatePage(int64_t mode, int64_t mission = 0);
