// The player's balance of idle gold. That is the currency which idle tasks and defeated enemies of the main screen
// bring.
#pragma once

#include "home/coin_record.h"
#include "net/unit.h"
#include "runtime/coin.h"

class coinInfo : public NetSingleUnit<coinInfo, CoinRecord> {
public:
    // The player's balance of idle gold. The client adds income to it by itself, and each answer of the server replaces
    // it.
    ::coin coin;

    int compareCoin(const ::coin& amount) const { return coin.compareCoin(amount); }
    bool covers(const ::coin& price) const { return compareCoin(price) >= 0; }
    void addcoin(const ::coin& amount) { coin.addCoin(amount); }
    void usecoin(const ::coin& amount) { coin.minuscoin(amount); }
    void addcoinvalue(std::string_view value) { coin.addCoin(::coin::create(value, 3)); }
    void usecoinvalue3(std::string_view value) { coin.minuscoin(::coin::create(value, 3)); }
    void print() const { dlog("coin: %s", unit.coin.c_str()); }

    void onUpdate() { coin = ::coin::create(unit.coin); }
};

inline coinInfo& GetCoinInfo() { return coinInfo::current(); }

void loadCoinInfo();
