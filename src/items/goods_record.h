// The record of one kind of goods in the bag.
#pragma once

#include "net/record.h"

// The id of trial coins, a currency that is stored as goods. One of the shops takes them.
constexpr struct { int64_t instanceCoin = 540009; } CoinGoodsID;

// The id of the shards that make an entry stone for the world boss, and how many one stone needs.
constexpr int64_t STONE_SHARD = 530026, SHARDS_OF_A_STONE = 4;

// The uses of goods. The table of goods has these numbers in its column `Subclass`.
enum GoodsUse {
    FOR_HERO_QUALITY = 1,
    FOR_PIECE_QUALITY,
    FOR_PIECE_STARS,
    FOR_WASHING,
    FOR_NAMING,
    FOR_HIGH_QUALITY,
    FOR_SOUL_LEVELS,
    FOR_SOUL_GRADES,
    FOR_HERO_SOUL,
    HERO_FRAGMENT,
    FOR_HERO_STARS,
    FOR_HERO_LEVELS,
    GIVES_STAMINA,
    OPENS_AS_BOX,
    FOR_OTHER_SCREENS,
    FOR_MINE = 23,
};

struct GoodsRecord {
    int64_t DataId = 0, Count = 0, TempCount = 0;

    static constexpr UnitName UNIT{SYS_PACKAGE, "mPackageMgr", "package"};
    int64_t key() const { return DataId; }
    static void registerKeys(Keys<GoodsRecord>& keys);
};
