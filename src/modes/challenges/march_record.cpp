#include "modes/challenges/march_record.h"

void MarchRecord::registerKeys(Keys<MarchRecord>& keys) {
    keys.registerKey("ID", &MarchRecord::ID);
    keys.registerKeys("EnemyId%d", 1, 6, &MarchRecord::EnemyId);
    keys.registerKeys("EnemyHP%d", 1, 6, &MarchRecord::EnemyHP);
    keys.registerKeys("EnemyAnger%d", 1, 6, &MarchRecord::EnemyAnger);
    keys.registerKey("PlayCount", &MarchRecord::PlayCount);
    keys.registerKey("IsGet", &MarchRecord::IsGet);
}
