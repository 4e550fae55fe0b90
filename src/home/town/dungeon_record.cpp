#include "home/town/dungeon_record.h"

void DungeonRecord::registerKeys(Keys<DungeonRecord>& keys) {
    keys.registerKey("DungeonIndex", &DungeonRecord::DungeonIndex);
    keys.registerKey("DungeonID", &DungeonRecord::DungeonID);
    keys.registerKeys("Card%dID", 1, 4, &DungeonRecord::CardID);
    keys.registerKey("EnemyIndex", &DungeonRecord::EnemyIndex);
    keys.registerKey("DungeonStatus", &DungeonRecord::DungeonStatus);
    keys.registerKey("OpenTime", &DungeonRecord::OpenTime);
    keys.registerKey("EnemyKilled", &DungeonRecord::EnemyKilled);
    keys.registerKey("EnemyEndTime", &DungeonRecord::EnemyEndTime);
    keys.registerKey("EnemyStartTime", &DungeonRecord::EnemyStartTime);
    keys.registerKey("OriginalEndTime", &DungeonRecord::OriginalEndTime);
    keys.registerKey("MirrorStar", &DungeonRecord::MirrorStar);
    keys.registerKey("BossID", &DungeonRecord::BossID);
    keys.registerKey("ClickMoney", &DungeonRecord::ClickMoney);
    keys.registerKey("BossKilledSum", &DungeonRecord::BossKilledSum);
    keys.registerKey("SpeedUpStartTime", &DungeonRecord::SpeedUpStartTime);
    keys.registerKey("SpeedUpEndTime", &DungeonRecord::SpeedUpEndTime);
    keys.registerKey("Critical", &DungeonRecord::Critical);
}
