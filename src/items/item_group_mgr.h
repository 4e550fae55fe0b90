// The equipment columns.
#pragma once

#include "net/unit.h"
#include "items/item_group_record.h"

class itemGroupMgr : public NetMultiUnit<itemGroupMgr, ItemGroupRecord> {};

inline itemGroupMgr& GetItemGroupMgr() { return itemGroupMgr::current(); }

void loadItemGroupMgr();
