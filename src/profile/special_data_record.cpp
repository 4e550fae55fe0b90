#include "profile/special_data_record.h"

void SpecialDataRecord::registerKeys(Keys<SpecialDataRecord>& keys) {
    keys.registerKey("ID", &SpecialDataRecord::ID);
    keys.registerKeys("Data%d", 1, 15, &SpecialDataRecord::Data);
}
