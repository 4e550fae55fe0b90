// The town: its street, and the home dungeons beneath it.
#pragma once

// Switches to its scene and sets `gui01_Table->isHome`. `ready` runs once the town is on the screen.
void gui01_init(std::function<void()> ready = {});
