// The goods in the bag.
#pragma once

#include "net/unit.h"
#include "items/goods_record.h"

class packageMgr : public NetMultiUnit<packageMgr, GoodsRecord> {};

inline packageMgr& GetPackageMgr() { return packageMgr::current(); }

void loadPackageMgr();
