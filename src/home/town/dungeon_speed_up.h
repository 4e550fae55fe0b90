// The window in which VIP players distribute the day's speed-up time over their dungeons.
#pragma once

void showSpeedLayer(int64_t dungeon);
