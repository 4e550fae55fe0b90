// The player's pieces of equipment: who wears them, their stats, refining them and taking them apart.
#pragma once

#include "items/equipment/equipment_stats.h"
#include "net/replies.h"
#include "net/unit.h"
#include "runtime/repository.h"

// A random stat with its limits.
struct RolledStat {
    std::string key, name;
    double val = 0, min = 0, max = 0;
};

struct SuitData {
    int SuitID = 0;
    std::string name;
    std::array<int, 4> allSuitDataID{};
    int Stats1 = 0, Stats2 = 0;  // rows of the Stats table with the bonus of two pieces, and of four
};

// Pieces are given by their `UUID`. For a piece that the player doesn't have, the functions return 0, nothing or an
// empty list. Lists can be limited to a `slot`; 0 means all slots.
class itemMgr : public NetMultiUnit<itemMgr, ItemRecord> {
public:
    // ---- Which hero wears a piece
    std::optional<ColumnSlot> getItemOwnerGroup(int64_t piece) const;
    bool checkIsEquiping(int64_t piece) const { return getItemOwnerGroup(piece).has_value(); }
    int64_t getItemOnwerCard(int64_t piece) const;

    // ---- Lists of the player's pieces, the best piece first
    std::vector<int64_t> getAllItemsWithType(int slot = 0) const;
    std::vector<int64_t> getCanEquipeItems(int slot = 0) const;  // free pieces, which take places in the bag
    std::vector<int64_t> getHaveEquipedItems(int slot = 0, int64_t except = 0) const;
    int64_t GetMaxPackageNum() const;  // the number of places for free and worn pieces together

    // ---- The stats of a piece at a level of its slot
    StatValues getItemStats(int64_t piece, int64_t level = 0) const;
    // The strength of a piece, not rounded, for comparing pieces. Rounded values of weak pieces would often be equal.
    double getItemWorth(int64_t piece, int64_t level = 0) const { return pieceWorth(getItemStats(piece, level)); }
    int64_t getItemFight(int64_t piece, int64_t level = 0) const { return int64_t(getItemWorth(piece, level)); }
    RolledStat getSubclassAttribute(int64_t piece) const;

    // ---- Refining the random stats of a piece
    Row<RefineRow> getItemRefine(int64_t piece) const;
    int getItemCanRefineStatsNum(int64_t piece) const { return getItemRefine(piece)->StatsNumber; }
    std::vector<RolledStat> getItemCanRefineAllStats(int64_t piece) const;
    // A piece's random stats by row, counted from 1. Empty rows are left out.
    std::map<int, RolledStat> getItemRefineStats(int64_t piece) const;

    // ---- Suits of equipment
    bool checkIsSuit(int64_t piece) const { return getItemRow(piece)->SuitID != 0; }
    std::optional<SuitData> getItemSuitData(int64_t piece) const;
    int getItemSuitSatisfiedNum(int64_t piece) const;  // how many pieces of this suit the hero wears
    StatValues getItemSuitStats(int64_t piece) const;

    Row<ItemRow> getItemRow(int64_t piece) const;

    // ---- Requests about pieces of equipment
    void Decompose(const std::vector<int64_t>& pieces) const;
    void Refine(int64_t piece, const std::vector<int>& lockedRows) const;

private:
    const ItemRecord& recordOf(int64_t piece) const;  // returns an empty record for an unknown piece
};

inline itemMgr& GetItemMgr() { return itemMgr::current(); }

inline Slot<Value> DecomposeCallBack, RefineCallBack;
// Called when the bag is full; filled at startup by the screen that offers to make room.
inline std::function<void()> equipmentIsFull = [] {};

// The equipment of the player's heroes, by hero and by piece, in the form that a fight needs.
std::map<int64_t, std::map<int64_t, Value>> GetFriendEquipedItems();

void loadItemMgr();
