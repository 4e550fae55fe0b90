// The prices of idle tasks and the idle gold that they earn, for client and server.
#pragma once

#include "runtime/coin.h"
#include "runtime/repository.h"

constexpr int64_t HangupMaxLevel = 999999;
// A result code of "getOfflineReward": the heroes have marched on while the player was away, and the client continues
// at the stage that they have reached.
constexpr int64_t SHOW_AND_RESTART = 2;

// Reads an amount of idle gold from the tables.
inline coin tableCoin(const std::string& value) { return coin::create(value, 3); }

// The price for raising an idle task by `count` levels from `level` on: the sum of the single levels' prices. The first
// level opens the task.
inline coin hangupPrice(const HangUpRow& task, int64_t level, int64_t count = 1) {
    coin price = tableCoin(level == 0 ? task.OpenConsume : task.BasicsConsume);
    price.multiplyValue(double(level == 0 ? count : count * (2 * level + count - 1) / 2));
    return price;
}

// The bonus on the income of idle tasks, in percent. It grows each time the player returns to the city, which means
// starting again at stage 1.
constexpr int64_t hangupBonusPct(int64_t reviveCount) { return std::min<int64_t>(reviveCount * 5, 100); }

// The idle gold that a task earns in one cycle. For a closed task it is the income at level 1.
inline coin hangupPay(const HangUpRow& task, int64_t level, int64_t reviveCount) {
    coin pay = tableCoin(task.Reward);
    pay.multiplyValue(double(std::max<int64_t>(level, 1)));
    if (int64_t bonus = hangupBonusPct(reviveCount)) pay.multiplyValue(1 + double(bonus) / 100);
    return pay;
}
