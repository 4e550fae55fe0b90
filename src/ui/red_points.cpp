/*
 * Sets red points and passes on the news that something has changed to the windows that filled a
 * slot.
 */
#include "ui/red_points.h"

#include "runtime/log.h"

std::vector<bool> CheckShowRedPoint(const std::string&) { return {}; }

void SetRedPoint(const std::string& kind, const std::vector<NodePtr>& markers) {
    auto lit = CheckShowRedPoint(kind);
    // A marker without an entry in `lit` is hidden, and null markers are skipped.
    for (size_t i = 0; i < markers.size(); ++i)
        if (markers[i]) markers[i]->visible = i < lit.size() && lit[i];
}

void RefreshShow() {
    dlog("RefreshShow");
    // The list holds addresses, so the slots themselves are called, not copies.
    for (auto hook :
         {&RefreshShow_Card_AdvanceLayer, &RefreshShow_Ensign_Cell, &RefreshShow_Ensign_Layer, &GetWayTip_RefreshShow})
        (*hook)();
}

void VipLevelUp_RefreshShow(int level) {
    dlog("VipLevelUp_RefreshShow %d", level);
    for (auto hook : {&gui0202_VipLevelUp_RefreshShow, &gui3302_VipLevelUp_RefreshShow,
                      &DianJinTip_VipLevelUp_RefreshShow, &gui71_VipLevelUp_RefreshShow, &gui01_VipLevelUp_RefreshShow})
        (*hook)(level);
}
