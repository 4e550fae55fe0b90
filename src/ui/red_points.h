// Red points of buttons and tabs, and the calls by which open windows are told to redraw.
#pragma once

#include "engine/node.h"
#include "runtime/slot.h"

// Which of a screen area's red points are lit. The rules are switched off: every area gets none. Screens that reckon
// their own points don't ask here.
std::vector<bool> CheckShowRedPoint(const std::string& kind);
void SetRedPoint(const std::string& kind, const std::vector<NodePtr>& markers);

// Each is filled by its window.
inline Slot<> RefreshShow_Card_AdvanceLayer, RefreshShow_Ensign_Cell, RefreshShow_Ensign_Layer, GetWayTip_RefreshShow;
// Items, currencies or heroes have changed.
void RefreshShow();

// Filled by the town: what its bottom menu offers has changed.
inline Slot<> RefreshBottomMn;

inline Slot<int> gui0202_VipLevelUp_RefreshShow, gui3302_VipLevelUp_RefreshShow, DianJinTip_VipLevelUp_RefreshShow,
    gui71_VipLevelUp_RefreshShow, gui01_VipLevelUp_RefreshShow;
void VipLevelUp_RefreshShow(int level);
