// The goods in the bag.
#pragma once

#include "net/unit.h"
#include "items/goods_record.h"

class packageMgr : public NetMultiUnit<packageMgr, GoodsRecord> {};

inline packageMgr& GetPackageMgr() { return packageMgr::current(); }

// How many of a kind the player holds. Goods 540010 stand for medals, which his basic record counts.
int64_t heldGoods(int64_t dataId);

void loadPackageMgr();
