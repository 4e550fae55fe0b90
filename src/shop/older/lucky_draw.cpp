#include "shop/older/lucky_draw.h"

#include "items/drops.h"

ChestContents LuckyDrawTab(int64_t package) {
    ChestContents contents;
    for (const ItemPkgRow& line : Repository.ItemPkg[package]->rows)
        if (line.ItemType == DROP_HERO) contents.card.push_back(line.ItemID);
        else if (line.ItemType == DROP_GOODS || line.ItemType == DROP_MONEY) contents.item.push_back(line.ItemID);
    return contents;
}
