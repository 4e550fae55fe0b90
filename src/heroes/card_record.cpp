#include "heroes/card_record.h"

void CardRecord::registerKeys(Keys<CardRecord>& keys) {
    keys.registerKey("UUID", &CardRecord::UUID);
    keys.registerKey("DataID", &CardRecord::DataID);
    keys.registerKey("Level", &CardRecord::Level);
    keys.registerKey("TempLevel", &CardRecord::TempLevel);
    keys.registerKey("Advanced", &CardRecord::Advanced);
    keys.registerKey("Exp", &CardRecord::Exp);
    keys.registerKey("Quality", &CardRecord::Quality);
    keys.registerKeys("Skill%dLv", 1, 4, &CardRecord::SkillLv);
    keys.registerKeys("Item%dID", 1, 6, &CardRecord::ItemID);
    keys.registerKeys("Skill%dLv", 5, 6, &CardRecord::SkillLv);
    keys.registerKeys("ChartValue%d", 1, 6, &CardRecord::ChartValue);
    keys.registerKey("HP", &CardRecord::HP);
    keys.registerKey("Anger", &CardRecord::Anger);
    keys.registerKey("Practicing", &CardRecord::Practicing);
    keys.registerKey("PracticingIndex", &CardRecord::PracticingIndex);
    keys.registerKey("Soul", &CardRecord::Soul);
    keys.registerKey("talent1", &CardRecord::talent1);
    keys.registerKey("talent2", &CardRecord::talent2);
    keys.registerKey("talent3", &CardRecord::talent3);
    keys.registerKey("isWork", &CardRecord::isWork);
}
