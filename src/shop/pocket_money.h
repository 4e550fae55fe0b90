// What a player may spend on payments. Nothing real is charged, but the money is short all the same, and the server
// keeps it: so neither a second device nor a receipt that is written by hand brings more.
#pragma once

constexpr int64_t COOL_POCKET_MONEY = 23011;  // the timed event whose `Flag1` holds it, in fen

constexpr int64_t POCKET_MONEY_AT_FIRST = 3000;
constexpr int64_t POCKET_MONEY_A_DAY = 600;  // on each further game day on which he plays
