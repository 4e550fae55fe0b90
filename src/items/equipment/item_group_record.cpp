/*
 * Ties the numbered keys `ItemID1` to `ItemID4` and `Exp1` to `Exp4` to the record's arrays.
 */
#include "items/equipment/item_group_record.h"

void ItemGroupRecord::registerKeys(Keys<ItemGroupRecord>& keys) {
    keys.registerKey("UUID", &ItemGroupRecord::UUID);
    keys.registerKey("CardID", &ItemGroupRecord::CardID);
    keys.registerKeys("ItemID%d", 1, 4, &ItemGroupRecord::ItemID);
    keys.registerKeys("Exp%d", 1, 4, &ItemGroupRecord::Exp);
}
