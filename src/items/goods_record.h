// One kind of goods in the bag.
#pragma once

#include "net/record.h"

// Goods that stand for a currency: trials pay in them, their shop charges them.
constexpr struct { int64_t instanceCoin = 540009; } CoinGoodsID;

constexpr int64_t STONE_SHARD = 530026, SHARDS_OF_A_STONE = 4;  // so many make a crossing stone

struct GoodsRecord {
    int64_t DataId = 0, Count = 0, TempCount = 0;

    static constexpr UnitName UNIT{SYS_PACKAGE, "mPackageMgr", "package"};
    int64_t key() const { return DataId; }
    static void registerKeys(Keys<GoodsRecord>& keys);
};
