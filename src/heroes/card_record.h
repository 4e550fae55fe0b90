// A hero of the player, or his ensign, the dragon soul.
#pragma once

#include "net/record.h"

struct CardRecord {
    int64_t UUID = 0, DataID = 0, Level = 0, TempLevel = 0, Advanced = 0, Exp = 0, Quality = 0;
    std::array<int64_t, 6> SkillLv{};
    std::array<int64_t, 6> ItemID{};
    std::array<int64_t, 6> ChartValue{};
    int64_t HP = 0, Anger = 0, Practicing = 0, PracticingIndex = 0, Soul = 0, talent1 = 0, talent2 = 0, talent3 = 0,
            isWork = 0;

    bool marches() const { return isWork == 0; }
    // The place of the dragon soul's chosen skill: it gains no experience.
    int64_t& chosenSkill() { return Exp; }
    int64_t chosenSkill() const { return Exp; }

    static constexpr UnitName UNIT{SYS_CARD, "mCardMgr", "card"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<CardRecord>& keys) {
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
};
