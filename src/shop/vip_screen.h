// The screen that sells diamonds and describes the VIP levels.
#pragma once

// A value of `way`: the screen was opened from the first-recharge gift, which then doesn't open again by itself.
constexpr int FROM_FIRST_RECHARGE = 2;

// Opens the screen. `mode` 1 or 3 shows the diamonds, 2 or 4 the page of a VIP level, where 0 is the player's own. Mode
// 1 also checks for a payment that still waits for the server.
void gui51Init(int mode = 1, int way = 1, int64_t level = 0, std::function<void()> opened = {});
// Buys the gift of a VIP level. Asks first if the gift costs diamonds: the button of another gift takes its place
// afterwards, and may cost thousands.
void buyVipGift(int level);
