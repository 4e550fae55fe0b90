// The equipment columns. Heroes wear nothing themselves: a column belongs to a hero and has four slots, and it is the
// slot that is strengthened, whichever piece it holds.
#pragma once

#include "items/equipment/equipment_levels.h"
#include "items/equipment/equipment_stats.h"
#include "net/replies.h"
#include "net/unit.h"

using Stones = std::map<int64_t, int64_t>;  // how many of each goods that give a slot experience

struct Outfitting {
    int64_t piece;
    ColumnSlot into;
    bool operator==(const Outfitting&) const = default;
};

class itemGroupMgr : public NetMultiUnit<itemGroupMgr, ItemGroupRecord> {
public:
    const ItemGroupRecord& column(int64_t key) const;  // an empty one for an unknown key
    int64_t pieceIn(ColumnSlot at) const { return column(at.column).ItemID.at(size_t(at.slot - 1)); }
    int64_t experienceOf(ColumnSlot at) const { return column(at.column).Exp.at(size_t(at.slot - 1)); }

    // With `more` experience than it has: what stones would bring that aren't spent yet.
    SlotLevel GetItemLv(ColumnSlot at, int64_t more = 0) const;
    int64_t calExpNeedToTarget(ColumnSlot at, int64_t level) const;  // negative once the slot is past it
    SlotLimit GetMaxUpLv() const;
    struct Columns {
        int all, usable;
    };
    Columns GetMaxItemGroupNum() const;

    // ---- Requests
    void Equipe(ColumnSlot at, int64_t piece) const;
    void AutoEquipe(const std::vector<Outfitting>& plan) const;
    void ChangeCard(int64_t column, int64_t other) const;  // their heroes change places
    void sendLvUp(ColumnSlot at, const Stones& stones) const;
    void BuyItemPackageNum() const;
};

inline itemGroupMgr& GetItemGroupMgr() { return itemGroupMgr::current(); }

inline Slot<Value> EquipeCallBack, AutoEquipeCallBack, ChangeCardCallBack, BuyItemPackageNumCallBack;
// Told whether it was done: after a refusal the stones that were sent are the player's again.
inline Slot<bool, Value> ItemGroupLvUpCallBack;

// What the answers of both equipment units do: a refusal shows its text; a success renews the red point, calls the slot
// and shows the server's `showTip`.
std::function<void(int64_t error, const Value& extra, const void* old)> equipmentReply(Slot<Value>& slot);

void loadItemGroupMgr();
