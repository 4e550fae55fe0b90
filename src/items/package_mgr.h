// The goods in the bag.
#pragma once

#include "items/goods_record.h"
#include "net/unit.h"
#include "ui/replies.h"

class packageMgr : public NetMultiUnit<packageMgr, GoodsRecord> {
public:
    // ---- The numbered shops. A screen fills the slot of the same name and sends one.
    void autoRefreshShop() const;  // all whose time has come
    void refreshShopByShopType(int shop) const;
    void buyItemInShop(int64_t place) const;
    // Universal medals into a hero's fragments.
    void ChangeCardChip(int64_t fragment, int64_t count) const;
};

inline Slot<int64_t, Value> autoRefreshShopCallback, refreshShopByShopTypeCallback, buyItemInShopCallback;

inline Slot<Value> ChangeCardChipCallBack;

inline packageMgr& GetPackageMgr() { return packageMgr::current(); }

// How many of a kind the player holds. Goods 540010 stand for medals, which his basic record counts.
int64_t heldGoods(int64_t dataId);

void loadPackageMgr();
