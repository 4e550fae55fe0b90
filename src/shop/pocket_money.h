// Pocket money (零花钱), which players pay with in place of real money. The server stores the amount, so neither a
// second device nor a forged receipt can increase it.
#pragma once

constexpr int64_t COOL_POCKET_MONEY = 23011;  // the timed event that holds the amount in its `Flag1`, in fen

constexpr int64_t POCKET_MONEY_AT_FIRST = 3000;
constexpr int64_t POCKET_MONEY_A_DAY = 600;  // fen that the player gets on each further game day on which they play
