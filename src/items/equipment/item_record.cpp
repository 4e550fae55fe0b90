#include "items/equipment/item_record.h"

void ItemRecord::registerKeys(Keys<ItemRecord>& keys) {
    keys.registerKey("UUID", &ItemRecord::UUID);
    keys.registerKey("DataID", &ItemRecord::DataID);
    keys.registerKeys("Refine%d", 1, 4, &ItemRecord::Refine);
    keys.registerKey("SubClassVal", &ItemRecord::SubClassVal);
    keys.registerKey("Level", &ItemRecord::Level);
    keys.registerKey("Quality", &ItemRecord::Quality);
    keys.registerKey("SuitLV", &ItemRecord::SuitLV);
}
