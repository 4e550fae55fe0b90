// The pieces of equipment.
#pragma once

#include "net/unit.h"
#include "items/item_record.h"

class itemMgr : public NetMultiUnit<itemMgr, ItemRecord> {};

inline itemMgr& GetItemMgr() { return itemMgr::current(); }

void loadItemMgr();
