// What the idle tasks cost and pay, for the screen and the server.
#pragma once

#include "runtime/coin.h"
#include "runtime/repository.h"

constexpr int64_t HangupMaxLevel = 999999;

// Prices and rewards of the tables.
inline coin tableCoin(const std::string& value) { return coin::create(value, 3); }

// The price of `count` levels from `level` on: the sum of their single prices. Level 0 opens the task.
inline coin hangupPrice(const HangUpRow& task, int64_t level, int64_t count = 1) {
    coin price = tableCoin(level == 0 ? task.OpenConsume : task.BasicsConsume);
    price.multiplyValue(double(level == 0 ? count : count * (2 * level + count - 1) / 2));
    return price;
}

// Returns to the city raise what tasks pay.
constexpr int64_t hangupBonusPct(int64_t reviveCount) { return std::min<int64_t>(reviveCount * 5, 100); }

// What one cycle pays. A task not yet opened shows what its first level brings.
inline coin hangupPay(const HangUpRow& task, int64_t level, int64_t reviveCount) {
    coin pay = tableCoin(task.Reward);
    pay.multiplyValue(double(std::max<int64_t>(level, 1)));
    if (int64_t bonus = hangupBonusPct(reviveCount)) pay.multiplyValue(1 + double(bonus) / 100);
    return pay;
}
