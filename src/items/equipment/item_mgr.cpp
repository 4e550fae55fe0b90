/*
 * Answers questions about the player's pieces by joining their records with the equipment columns
 * and the tables of the Repository. Who wears a piece is found by searching the columns; the lists
 * of free and worn pieces, the suit counts and the size of the bag all build on that search.
 * Strength comes from the stats of a piece and decides the order of the lists. Requests are only
 * sent here, and their answers reach the callbacks registered in loadItemMgr.
 */
#include "items/equipment/item_mgr.h"

#include "dialogs/stat_lists.h"
#include "items/equipment/item_group_mgr.h"
#include "net/network_wait.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "runtime/text.h"

const ItemRecord& itemMgr::recordOf(int64_t piece) const {
    // One static empty record stands for every unknown piece, so the returned reference stays
    // valid after the call.
    static const ItemRecord NONE;
    return units.contains(piece) ? units.at(piece) : NONE;
}

Row<ItemRow> itemMgr::getItemRow(int64_t piece) const { return Repository.Item[recordOf(piece).DataID]; }

// ---- Which hero wears a piece

std::optional<ColumnSlot> itemMgr::getItemOwnerGroup(int64_t piece) const {
    for (auto& [id, column] : GetItemGroupMgr().units)
        for (int slot = 1; piece != 0 && slot <= EQUIP_SLOTS; ++slot)
            if (column.ItemID[size_t(slot - 1)] == piece) return ColumnSlot{id, slot};
    return {};
}

int64_t itemMgr::getItemOnwerCard(int64_t piece) const {
    const auto worn = getItemOwnerGroup(piece);
    return worn ? GetItemGroupMgr().column(worn->column).CardID : 0;
}

// ---- Lists of the player's pieces

std::vector<int64_t> itemMgr::getAllItemsWithType(int slot) const {
    // Pieces of equal strength keep the order in which the player got them.
    std::vector<std::pair<double, int64_t>> ranked;
    // Pieces are compared at slot level 0, so the level of the slot that a piece is worn in
    // doesn't affect its place.
    for (auto& [uuid, piece] : units)
        if (!piece.isOlder() && (!slot || slotOfSubclass(getItemRow(uuid)->Subclass) == slot))
            ranked.emplace_back(-getItemWorth(uuid), uuid);
    // The strengths are stored negated, so the ascending sort puts the strongest first: 4.2 and
    // 3.1 are compared as -4.2 and -3.1. On a tie the pair's second value, the uuid, decides.
    std::ranges::sort(ranked);
    std::vector<int64_t> pieces;
    for (auto [worth, uuid] : ranked) pieces.push_back(uuid);
    return pieces;
}

std::vector<int64_t> itemMgr::getCanEquipeItems(int slot) const {
    auto pieces = getAllItemsWithType(slot);
    // The search covers all columns, so a piece worn in any of them isn't free.
    std::erase_if(pieces, [this](int64_t piece) { return checkIsEquiping(piece); });
    return pieces;
}

std::vector<int64_t> itemMgr::getHaveEquipedItems(int slot, int64_t except) const {
    auto pieces = getAllItemsWithType(slot);
    std::erase_if(pieces, [&](int64_t piece) { return piece == except || !checkIsEquiping(piece); });
    return pieces;
}

int64_t itemMgr::GetMaxPackageNum() const {
    // ItemPackageNum counts places for free pieces only. With 50 places and 8 worn pieces the
    // result is 58, so putting on a piece makes room in the bag.
    return GetBasicInfo().unit.ItemPackageNum + int64_t(getHaveEquipedItems().size());
}

// ---- The stats of a piece

StatValues itemMgr::getItemStats(int64_t piece, int64_t level) const {
    const ItemRecord& record = recordOf(piece);
    // An empty record has no item to look up, so it gets default stats instead of going through
    // CalItemStats.
    return record.DataID ? CalItemStats(record.DataID, level, record.Refine, record.SubClassVal) : StatValues();
}

// Returns a random stat with its limits, which are two rows of the Stats table with one stat each.
static RolledStat rolledBetween(int lowest, int highest, double value = 0) {
    const auto from = GetStatsValTab(lowest), to = GetStatsValTab(highest);
    if (from.empty() || to.empty()) return {};
    // Key and name are taken from the lower row alone, so both rows must hold the same stat.
    return {from[0].key, from[0].name, value, from[0].amount, to[0].amount};
}

static RolledStat refinedBy(int64_t randomId, double value = 0) {
    auto random = Repository.Random[randomId];
    return rolledBetween(random->MinStatsID, random->MaxStatsID, value);
}

RolledStat itemMgr::getSubclassAttribute(int64_t piece) const {
    auto item = getItemRow(piece);
    return rolledBetween(item->MinStatsID, item->MaxStatsID, recordOf(piece).SubClassVal);
}

Row<RefineRow> itemMgr::getItemRefine(int64_t piece) const { return Repository.Refine[getItemRow(piece)->RefineID]; }

std::vector<RolledStat> itemMgr::getItemCanRefineAllStats(int64_t piece) const {
    std::vector<RolledStat> stats;
    for (int random : getItemRefine(piece)->RandomID)
        if (random) stats.push_back(refinedBy(random));
    return stats;
}

std::map<int, RolledStat> itemMgr::getItemRefineStats(int64_t piece) const {
    std::map<int, RolledStat> stats;
    for (int row = 0; const std::string& stored : recordOf(piece).Refine) {
        // The row is counted before the text is read, so empty rows still use up a number: if only
        // the second text holds a stat, the map has the single key 2.
        ++row;
        if (const auto roll = readRefining(stored)) stats[row] = refinedBy(roll->random, roll->value);
    }
    return stats;
}

// ---- Suits of equipment

// Returns the data of a piece's suit. The suit's name begins with the first two characters of its weapon's name.
std::optional<SuitData> itemMgr::getItemSuitData(int64_t piece) const {
    auto suit = Repository.Suit[getItemRow(piece)->SuitID];
    if (!suit) return {};
    // The name is split into characters before it is cut, because cutting the string itself would
    // count bytes, and a Chinese character takes several in UTF-8.
    auto name = str2tab(Repository.Item[suit->ItemID[0]]->Name);
    name.resize(2);
    return SuitData{suit->ID, tab2Str(name) + "套装", suit->ItemID, suit->StatsID1, suit->StatsID2};
}

int itemMgr::getItemSuitSatisfiedNum(int64_t piece) const {
    const auto suit = getItemSuitData(piece);
    const auto worn = getItemOwnerGroup(piece);
    if (!suit || !worn) return 0;
    // Counts over the whole column of the wearer, including the piece itself. A piece that nobody
    // wears has returned 0 above, even if others of its suit are worn.
    return int(std::ranges::count_if(GetItemGroupMgr().column(worn->column).ItemID, [&](int64_t other) {
        return std::ranges::count(suit->allSuitDataID, recordOf(other).DataID) > 0;
    }));
}

StatValues itemMgr::getItemSuitStats(int64_t piece) const {
    const int worn = getItemSuitSatisfiedNum(piece);
    // One piece gives no bonus, two or three give Stats1, and four give Stats2 instead of it, not
    // in addition. A count of 2 or more also proves that the suit exists, so it can be
    // dereferenced below.
    if (worn < 2) return {};
    const SuitData suit = *getItemSuitData(piece);
    return *Repository.Stats[worn == EQUIP_SLOTS ? suit.Stats2 : suit.Stats1];
}

std::map<int64_t, std::map<int64_t, Value>> GetFriendEquipedItems() {
    std::map<int64_t, std::map<int64_t, Value>> worn;
    for (auto& [id, column] : GetItemGroupMgr().units)
        for (int slot = 1; column.CardID != 0 && slot <= EQUIP_SLOTS; ++slot) {
            const ItemRecord* piece = GetItemMgr().getUnit(column.ItemID[size_t(slot - 1)]);
            if (!piece) continue;
            Value& told = worn[column.CardID][piece->UUID];
            // The level belongs to the slot, not to the piece, so it has to be worked out from the
            // column and sent along. The assignment replaces the whole value, so the Refine keys
            // must be added after it.
            told = {{"DataID", piece->DataID},
                    {"SubclassVal", piece->SubClassVal},
                    {"Level", GetItemGroupMgr().GetItemLv({id, slot}).level}};
            for (size_t i = 0; i < piece->Refine.size(); ++i) told["Refine" + std::to_string(i + 1)] = piece->Refine[i];
        }
    return worn;
}

// ---- Requests and answers about pieces of equipment

void itemMgr::Decompose(const std::vector<int64_t>& pieces) const {
    ShowNetWorking();
    sendServer("decompose", pieces);
}

void itemMgr::Refine(int64_t piece, const std::vector<int>& lockedRows) const {
    ShowNetWorking();
    sendServer("refine", piece, lockedRows);
}

// Called when the server couldn't give the player a piece. If the bag is full, the player is asked to make room, but
// only while no other question is open.
static void GetErrorCallBack(int64_t, const Value& extra, const ItemRecord*) {
    constexpr int64_t BAG_IS_FULL = -1;
    const Value& error = field(extra, "error");
    // An answer without `error` is ignored. A full bag goes to equipmentIsFull, which does nothing
    // until a screen has filled it; other errors are shown to the player as text.
    if (error.is_null()) return;
    if (integer(error) != BAG_IS_FULL) return tellPlayer(text(error, error.dump()));
    equipmentIsFull();
}

void loadItemMgr() {
    itemMgr::construct();
    for (const char* records : {"init", "add"}) itemMgr::registerNotify(records);
    itemMgr::registerNotify("error", GetErrorCallBack);
    // The handlers refer to these callbacks, which are global and so outlive them.
    itemMgr::registerNotify("decompose", equipmentReply(DecomposeCallBack));
    itemMgr::registerNotify("refine", equipmentReply(RefineCallBack));
}
