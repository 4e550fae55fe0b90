// The pieces of equipment: who wears them, what they give, refining them and taking them apart.
#pragma once

#include "items/equipment/equipment_stats.h"
#include "net/replies.h"
#include "net/unit.h"
#include "runtime/repository.h"

// A stat that is rolled between two bounds.
struct RolledStat {
    std::string key, name;
    double val = 0, min = 0, max = 0;
};

struct SuitData {
    int SuitID = 0;
    std::string name;
    std::array<int, 4> allSuitDataID{};
    int Stats1 = 0, Stats2 = 0;  // rows of the Stats table: the bonus of two pieces, and of four
};

// Pieces are named by their `UUID`. One that the player doesn't have gives 0, none or an empty list. Where a `slot`
// narrows a list, 0 leaves it whole.
class itemMgr : public NetMultiUnit<itemMgr, ItemRecord> {
public:
    // ---- Who wears what
    std::optional<ColumnSlot> getItemOwnerGroup(int64_t piece) const;
    bool checkIsEquiping(int64_t piece) const { return getItemOwnerGroup(piece).has_value(); }
    int64_t getItemOnwerCard(int64_t piece) const;

    // ---- Lists, the best piece first
    std::vector<int64_t> getAllItemsWithType(int slot = 0) const;
    std::vector<int64_t> getCanEquipeItems(int slot = 0) const;  // the free ones, which fill the bag
    std::vector<int64_t> getHaveEquipedItems(int slot = 0, int64_t except = 0) const;
    int64_t GetMaxPackageNum() const;  // places for free and worn pieces together

    // ---- What a piece gives at a level of its slot
    StatValues getItemStats(int64_t piece, int64_t level = 0) const;
    // The fight value with its fraction, for comparing pieces: a white weapon and a green one may both round to 1.
    double getItemWorth(int64_t piece, int64_t level = 0) const { return pieceWorth(getItemStats(piece, level)); }
    int64_t getItemFight(int64_t piece, int64_t level = 0) const { return int64_t(getItemWorth(piece, level)); }
    RolledStat getSubclassAttribute(int64_t piece) const;

    // ---- Refining
    Row<RefineRow> getItemRefine(int64_t piece) const;
    int getItemCanRefineStatsNum(int64_t piece) const { return getItemRefine(piece)->StatsNumber; }
    std::vector<RolledStat> getItemCanRefineAllStats(int64_t piece) const;
    std::map<int, RolledStat> getItemRefineStats(int64_t piece) const;  // by row from 1; empty rows are left out

    // ---- Suits
    bool checkIsSuit(int64_t piece) const { return getItemRow(piece)->SuitID != 0; }
    std::optional<SuitData> getItemSuitData(int64_t piece) const;
    int getItemSuitSatisfiedNum(int64_t piece) const;  // pieces of its suit in its column
    StatValues getItemSuitStats(int64_t piece) const;

    Row<ItemRow> getItemRow(int64_t piece) const;

    // ---- Requests
    void Decompose(const std::vector<int64_t>& pieces) const;
    void Refine(int64_t piece, const std::vector<int>& lockedRows) const;

private:
    const ItemRecord& recordOf(int64_t piece) const;  // an empty one for an unknown piece
};

inline itemMgr& GetItemMgr() { return itemMgr::current(); }

inline Slot<Value> DecomposeCallBack, RefineCallBack;
inline std::function<void()> equipmentIsFull = [] {};  // filled at the start by who offers to make room

// By hero, then by piece: what a fight needs to know of all that the player's heroes wear.
std::map<int64_t, std::map<int64_t, Value>> GetFriendEquipedItems();

void loadItemMgr();
