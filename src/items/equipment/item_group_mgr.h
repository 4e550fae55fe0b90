// The equipment columns. A column belongs to a hero and has four slots for pieces. Players strengthen the slots, not
// the pieces.
#pragma once

#include "items/equipment/equipment_levels.h"
#include "items/equipment/equipment_stats.h"
#include "net/replies.h"
#include "net/unit.h"

// Stones that strengthen a slot: how many of each kind, by the kind's goods id.
using Stones = std::map<int64_t, int64_t>;

struct Outfitting {
    int64_t piece;
    ColumnSlot into;
    bool operator==(const Outfitting&) const = default;
};

class itemGroupMgr : public NetMultiUnit<itemGroupMgr, ItemGroupRecord> {
public:
    const ItemGroupRecord& column(int64_t key) const;  // returns an empty column for an unknown key
    int64_t pieceIn(ColumnSlot at) const { return column(at.column).ItemID.at(size_t(at.slot - 1)); }
    int64_t experienceOf(ColumnSlot at) const { return column(at.column).Exp.at(size_t(at.slot - 1)); }

    // The level of a slot. `more` is added to its experience, for stones that aren't sent yet.
    SlotLevel GetItemLv(ColumnSlot at, int64_t more = 0) const;
    // The experience that is still needed for a level; negative if the slot is above it.
    int64_t calExpNeedToTarget(ColumnSlot at, int64_t level) const;
    SlotLimit GetMaxUpLv() const;
    struct Columns {
        int all, usable;
    };
    Columns GetMaxItemGroupNum() const;

    // ---- Requests about equipment columns
    void Equipe(ColumnSlot at, int64_t piece) const;
    void AutoEquipe(const std::vector<Outfitting>& plan) const;
    void ChangeCard(int64_t column, int64_t other) const;  // exchanges the heroes of two columns
    void sendLvUp(ColumnSlot at, const Stones& stones) const;
    void BuyItemPackageNum() const;
};

inline itemGroupMgr& GetItemGroupMgr() { return itemGroupMgr::current(); }

inline Slot<Value> EquipeCallBack, AutoEquipeCallBack, ChangeCardCallBack, BuyItemPackageNumCallBack;
// Called after a request to strengthen a slot, with whether the server has accepted it. After a refusal, the player
// keeps the stones.
inline Slot<bool, Value> ItemGroupLvUpCallBack;

// Returns the usual handler for answers about equipment. It shows the text of a refusal. On success it updates the red
// point, calls the callback `slot`, and shows the text `showTip` of the server's answer.
std::function<void(int64_t error, const Value& extra, const void* old)> equipmentReply(Slot<Value>& slot);

void loadItemGroupMgr();
