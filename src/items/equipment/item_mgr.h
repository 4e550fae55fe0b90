// The pieces of equipment.
#pragma once

#include "items/equipment/item_record.h"
#include "net/unit.h"

class itemMgr : public NetMultiUnit<itemMgr, ItemRecord> {};

inline itemMgr& GetItemMgr() { return itemMgr::current(); }

void loadItemMgr();
