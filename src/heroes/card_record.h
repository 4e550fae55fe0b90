// The record of a hero, or of the dragon soul (`ensign`).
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
    // The position of the dragon soul's selected skill. It is stored in `Exp`, because the dragon soul has no
    // experience.
    int64_t& chosenSkill() { return Exp; }
    int64_t chosenSkill() const { return Exp; }

    static constexpr UnitName UNIT{SYS_CARD, "mCardMgr", "card"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<CardRecord>& keys);
};
