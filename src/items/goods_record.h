// One kind of goods in the bag.
#pragma once

#include "net/record.h"

constexpr int64_t TRIAL_COIN = 540009;  // trials pay in these goods, their shop charges them

struct GoodsRecord {
    int64_t DataId = 0, Count = 0, TempCount = 0;

    static constexpr UnitName UNIT{SYS_PACKAGE, "mPackageMgr", "package"};
    int64_t key() const { return DataId; }
    static void registerKeys(Keys<GoodsRecord>& keys) {
        keys.registerKey("DataId", &GoodsRecord::DataId);
        keys.registerKey("Count", &GoodsRecord::Count);
        keys.registerKey("TempCount", &GoodsRecord::TempCount);
    }
};
