// Limits, prices and stats of the town's equipment, for client and server. Each hero wears six pieces of it.
#pragma once

#include "items/equipment/equipment_levels.h"
#include "items/equipment/equipment_stats.h"
#include "runtime/repository.h"

constexpr int OLDER_SLOTS = 6;  // the slots for weapon, helmet, armour, boots, necklace and ring
constexpr int64_t firstOlderPiece(int slot) { return 10000100 + 10000 * slot; }
inline int slotOfPiece(const ItemRecord& piece) { return int(piece.DataID / 10000 % 10); }
inline int starOfPiece(const ItemRecord& piece) { return Repository.Item[piece.DataID]->Star; }

enum ForgeRefusal : int64_t {
    FORGE_NO_MONEY = 3,
    FORGE_TOP_LEVEL,
    FORGE_TOP_QUALITY,
    FORGE_TOP_STAR,
    FORGE_TOP_SUIT,
    FORGE_NO_MATERIAL = 9,
};

// ---- Levels. At the highest level of its quality, a piece needs the next quality

inline int64_t getItemCurrQualityMaxLv(const ItemRecord& piece) {
    return std::min<int64_t>(5 * (piece.Quality + 1), ItemMaxLevel);
}
inline bool needsQuality(const ItemRecord& piece) { return piece.Level >= getItemCurrQualityMaxLv(piece); }

// ---- Prices of improving a piece. At the highest step, the last price is shown again

struct ForgePrice {
    struct Material {
        int64_t goods, count;
    };
    int64_t money = 0;
    std::vector<Material> materials;
};
ForgePrice levelPrice(const ItemRecord& piece, int64_t toLevel);
ForgePrice getItemQualityUpMaterrialAndMoney(const ItemRecord& piece);
ForgePrice getItemStarUpMaterrialAndMoney(const ItemRecord& piece);
ForgePrice getItemSuitLvUpMaterrialAndMoney(const ItemRecord& piece, int job);

// ---- Washing. A piece gets an extra attribute with each of the stars 3, 4 and 5. Washing rolls new values for those
// that aren't locked

constexpr int MOST_EXTRAS = 3, MOST_WASHES = 5;
using OpenExtras = std::array<bool, MOST_EXTRAS>;
inline int getExtraAttributeNum(const ItemRecord& piece) {
    return std::clamp(starOfPiece(piece) - Gui12_Open_Need + 1, 0, MOST_EXTRAS);
}
inline Row<RefineRow> washRow(const ItemRecord& piece) {
    return Repository.Refine[getExtraAttributeNum(piece) ? 10000 + starOfPiece(piece) - Gui12_Open_Need : 0];
}
ForgePrice getWashMaterrialCount(const ItemRecord& piece, const OpenExtras& open, int64_t washes);

// Results of a wash are stored as whole numbers, three to a row. Each is a million times the row of the Random table,
// plus the value. 0 means an attribute that was never rolled, and -1 ends the rows.
using WashRows = std::vector<std::vector<int64_t>>;
constexpr int64_t EXTRA_BASE = 1000000;
int64_t extraOf(const ItemRecord& piece, int number);  // extra attribute `number`, counted from 1
void setExtra(ItemRecord& piece, int number, int64_t extra);
WashRows unpackWashRows(const std::array<int64_t, MOST_WASHES * MOST_EXTRAS>& data);

// ---- The stats of a piece

// The stats of a piece without its extra attributes. Each quality adds a tenth to the stats from star and level.
StatValues baseStatsOf(const ItemRecord& piece, int job);
int64_t GetItemFightStrenth(const ItemRecord& piece, int job);
