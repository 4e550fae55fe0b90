// The screen that sells diamonds and tells what each VIP level brings.
#pragma once

constexpr int FROM_FIRST_RECHARGE = 2;  // a `way`: that gift's screen doesn't open again by itself

// `mode` 1 or 3 shows the diamonds, 2 or 4 the VIP page of `level` (0: the player's own). With 1 it also looks for a
// payment that waits.
void gui51Init(int mode = 1, int way = 1, int64_t level = 0, std::function<void()> opened = {});
