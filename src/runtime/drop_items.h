// What a stage, a floor or a rank can give: drop ids expanded to the items behind them, for previews.
#pragma once

#include "runtime/repository.h"

enum ItemType {
    ITEM_CARD = 1, ITEM_EQUIP = 2, ITEM_GOODS = 3, ITEM_MONEY = 4, ITEM_GOLD = 5, ITEM_PACKAGE = 6, ITEM_ARENA = 9,
};

struct DropItem {
    int type = 0, id = 0, count = 0;
    bool operator==(const DropItem&) const = default;
};

struct DropItems {
    std::map<int, std::vector<DropItem>> byType;  // one entry for each item; the goods' list is always there
    std::vector<DropItem> flat;                   // each row, in the order of expansion
};
DropItems GetAllItemsWithDropID(const std::vector<int64_t>& drops);

// One line of a package, drawn by the lines' weights; none if no line has a weight.
const ItemPkgRow* rollPackage(const Package& package);
