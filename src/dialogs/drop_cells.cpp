#include "dialogs/drop_cells.h"

#include "dialogs/currencies.h"
#include "dialogs/tooltip.h"
#include "items/drops.h"
#include "ui/display.h"

void showDropCells(Node& parent, const std::string& name, int64_t drop) {
    const std::vector<DropItem> things = GetAllItemsWithDropID({drop}).flat;
    for (size_t n = 1; auto cell = std::dynamic_pointer_cast<Button>(parent.find(name + std::to_string(n))); ++n) {
        cell->visible = n <= things.size();
        if (!cell->visible) continue;
        const DropItem& thing = things[n - 1];
        auto plate = cell->child<Plate>("plate");
        plate->setCount(shortCount(thing.count));
        if (thing.type == DROP_MONEY || thing.type == DROP_GOLD) {
            plate->show(CoinPic(thing.type == DROP_MONEY ? "money" : "gold"));
            checkMenuItemSelectedTableAddMenuItem(cell, {thing.type == DROP_MONEY ? "Money" : "Gold"});
        } else if (auto look = lookOf(thing.id)) {
            plate->show(look->picture, look->quality);
            addTip(cell, thing.id);
        }
    }
}
