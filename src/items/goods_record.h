// The record of one kind of goods in the bag.
#pragma once

#include "net/record.h"

// Goods that are used as a currency: the reward of trials, which their shop takes.
constexpr struct { int64_t instanceCoin = 540009; } CoinGoodsID;

constexpr int64_t STONE_SHARD = 530026, SHARDS_OF_A_STONE = 4;  // number of shards that make a crossing stone

struct GoodsRecord {
    int64_t DataId = 0, Count = 0, TempCount = 0;

    static constexpr UnitName UNIT{SYS_PACKAGE, "mPackageMgr", "package"};
    int64_t key() const { return DataId; }
    static void registerKeys(Keys<GoodsRecord>& keys);
};
