// The record of the player's idle gold, in the full form "12a,345".
#pragma once

#include "net/record.h"

struct CoinRecord {
    std::string coin = "10";
    int64_t value1 = 0, value2 = 0;

    static constexpr UnitName UNIT{SYS_COIN, "mCoinInfo", "coin"};
    static void registerKeys(Keys<CoinRecord>& keys);
};
