// The stored balance of the player's idle gold, as text such as "12a,345". runtime/coin.h explains the letters.
#pragma once

#include "net/record.h"

struct CoinRecord {
    std::string coin = "10";
    int64_t value1 = 0, value2 = 0;

    static constexpr UnitName UNIT{SYS_COIN, "mCoinInfo", "coin"};
    static void registerKeys(Keys<CoinRecord>& keys);
};
