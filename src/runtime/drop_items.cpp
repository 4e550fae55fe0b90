/*
 * Expands drop ids into the items behind them and draws single lines of packages by weight.
 * GetAllItemsWithDropID looks up the package of each drop, addPackage sorts its visible lines, and
 * add stores each result as a row of its own in `flat` and merged by id in `byType`. A line that
 * is itself a package is replaced by one random draw.
 */
#include "runtime/drop_items.h"

#include "battle/battle_random.h"

namespace {
constexpr int HIDDEN = -1;  // `Sort` of lines that previews leave out

void add(DropItems& items, DropItem item) {
    items.flat.push_back(item);
    auto& list = items.byType[item.type];
    auto same = std::ranges::find(list, item.id, &DropItem::id);
    if (same == list.end())
        list.push_back(item);
    else
        same->count += item.count;
}

void addPackage(DropItems& items, const Package& package) {
    std::vector<const ItemPkgRow*> lines;
    for (auto& line : package.rows)
        if (line.Sort != HIDDEN) lines.push_back(&line);
    std::ranges::stable_sort(lines, {}, &ItemPkgRow::Sort);
    for (const ItemPkgRow* line : lines) {
        if (line->ItemType == ITEM_PACKAGE) line = rollPackage(*Repository.ItemPkg[line->ItemID]);
        if (line) add(items, {line->ItemType, line->ItemID, line->MinCount});
    }
}
}  // namespace

DropItems GetAllItemsWithDropID(const std::vector<int64_t>& drops) {
    DropItems items;
    items.byType[ITEM_GOODS];
    for (int64_t drop : drops)
        if (auto package = Repository.ItemPkg[Repository.Drop[drop]->ItemPkgID]) addPackage(items, *package);
    return items;
}

const ItemPkgRow* rollPackage(const Package& package) {
    constexpr int PARTS = 1'000'000;
    // With weights 30 and 70, a draw of 300000 gives 30. The first line lowers that to 0, which
    // isn't below 0, so the second line is drawn.
    double left = package.totalRate * MathRandom(0, PARTS - 1) / PARTS;
    const ItemPkgRow* drawn = nullptr;
    for (auto& line : package.rows) {
        if (line.ItemRate <= 0) continue;
        drawn = &line;
        left -= line.ItemRate;
        if (left < 0) break;
    }
    return drawn;
}
