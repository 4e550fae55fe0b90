#include "items/older/piece_rules.h"

ForgePrice levelPrice(const ItemRecord& piece, int64_t toLevel) {
    ForgePrice price;
    for (int64_t level = piece.Level + 1; level <= toLevel; ++level) price.money += 25 * level;
    return price;
}

template <class Step>
static ForgePrice priceOfStep(Row<Step> step) {
    ForgePrice price{step->Consumption, {}};
    for (size_t i = 0; i < step->MaterialID.size(); ++i)
        if (step->MaterialID[i] && step->Number[i]) price.materials.push_back({step->MaterialID[i], step->Number[i]});
    return price;
}

ForgePrice getItemQualityUpMaterrialAndMoney(const ItemRecord& piece) {
    const int64_t next = std::min<int64_t>(piece.Quality + 1, ItemMaxQualitily);
    return priceOfStep(Repository.Upgrade[300000 + 100 * Repository.Item[piece.DataID]->Subclass + next]);
}

ForgePrice getItemStarUpMaterrialAndMoney(const ItemRecord& piece) {
    const int next = std::min(starOfPiece(piece) + 1, ItemMaxStar);
    return priceOfStep(Repository.Star[51000000 + 100000 * slotOfPiece(piece) + next]);
}

static size_t intensifyColumn(const ItemRecord& piece) {
    return size_t(std::clamp(Repository.Item[piece.DataID]->Subclass, 1, OLDER_SLOTS) - 1);
}

ForgePrice getItemSuitLvUpMaterrialAndMoney(const ItemRecord& piece, int job) {
    const int64_t next = std::min<int64_t>(piece.SuitLV + 1, ItemMaxSuitLV);
    auto row = Repository.Intensify[10000 * job + next];
    return {250 * next, {{row->GoodsID[intensifyColumn(piece)], row->Number[intensifyColumn(piece)]}}};
}

ForgePrice getWashMaterrialCount(const ItemRecord& piece, const OpenExtras& open, int64_t washes) {
    auto row = washRow(piece);
    if (!row) return {};
    const int64_t times = washes << std::count(open.begin(), open.begin() + getExtraAttributeNum(piece), false);
    return {row->Consumption * times, {{row->MaterialID, row->Number * times}}};
}

int64_t extraOf(const ItemRecord& piece, int number) {
    const auto rolled = readRefining(piece.Refine[size_t(number - 1)]);
    return rolled ? rolled->random * EXTRA_BASE + int64_t(rolled->value) : 0;
}

void setExtra(ItemRecord& piece, int number, int64_t extra) {
    piece.Refine[size_t(number - 1)] =
        extra ? std::to_string(extra / EXTRA_BASE) + "/" + std::to_string(extra % EXTRA_BASE) : "";
}

WashRows unpackWashRows(const std::array<int64_t, MOST_WASHES * MOST_EXTRAS>& data) {
    WashRows rows;
    for (auto row = data.begin(); row != data.end() && *row != -1; row += MOST_EXTRAS)
        rows.emplace_back(row, std::find(row, row + MOST_EXTRAS, -1));
    return rows;
}

StatValues baseStatsOf(const ItemRecord& piece, int job) {
    StatValues sum = *Repository.Stats[Repository.Item[piece.DataID]->StatsID + piece.Level];
    for (auto& stat : STATS) sum.*stat.value *= 1 + double(piece.Quality) / 10;
    if (auto named = Repository.Intensify[10000 * job + piece.SuitLV])
        sum += *Repository.Stats[named->StatsID[intensifyColumn(piece)]];
    return sum;
}

// The strength of a piece. The values are a hundred times as large as those of the main screen's pieces; otherwise new
// pieces would show 0 for dozens of levels.
int64_t GetItemFightStrenth(const ItemRecord& piece, int job) {
    StatValues sum = baseStatsOf(piece, job);
    const double extras =
        pieceWorth(CalItemStats(piece.DataID, 0, piece.Refine, 0)) - pieceWorth(CalItemStats(piece.DataID, 0, {}, 0));
    return int64_t(100 * (pieceWorth(sum) + extras));
}
