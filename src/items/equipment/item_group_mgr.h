// The equipment columns.
#pragma once

#include "items/equipment/item_group_record.h"
#include "net/unit.h"

class itemGroupMgr : public NetMultiUnit<itemGroupMgr, ItemGroupRecord> {};

inline itemGroupMgr& GetItemGroupMgr() { return itemGroupMgr::current(); }

void loadItemGroupMgr();
