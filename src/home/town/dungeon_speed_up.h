// The window in which a VIP shares out the day's speed-up time among his home dungeons.
#pragma once

void showSpeedLayer(int64_t dungeon);
