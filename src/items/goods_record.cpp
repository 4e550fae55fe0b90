#include "items/goods_record.h"

void GoodsRecord::registerKeys(Keys<GoodsRecord>& keys) {
    keys.registerKey("DataId", &GoodsRecord::DataId);
    keys.registerKey("Count", &GoodsRecord::Count);
    keys.registerKey("TempCount", &GoodsRecord::TempCount);
}
