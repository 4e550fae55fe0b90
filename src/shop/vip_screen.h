// The screen that sells diamonds and tells what each VIP level brings.
#pragma once

// `mode` 1 or 3 shows the diamonds, 2 or 4 the VIP page of `level` (0: the player's own). `way` is 2 for one who comes
// from the first-recharge gift.
void gui51Init(int mode = 1, int way = 1, int64_t level = 0, std::function<void()> opened = {});
