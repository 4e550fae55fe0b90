#include "profile/army_record.h"

void ArmyRecord::registerKeys(Keys<ArmyRecord>& keys) {
    keys.registerKey("ArmyIndex", &ArmyRecord::ArmyIndex);
    keys.registerKeys("Card%dID", 1, 12, &ArmyRecord::CardID);
    keys.registerKey("fightStrenth", &ArmyRecord::fightStrenth);
    keys.registerKey("ChangedFlag", &ArmyRecord::ChangedFlag);
}
