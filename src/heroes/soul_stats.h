// The stats that the dragon soul and heroes' souls raise, as their screens list them.
#pragma once

#include "dialogs/stat_lists.h"
#include "runtime/repository.h"
#include "runtime/text.h"

struct SoulStat {
    const char* name;
    double StatValues::*value;
    bool rate = false;

    std::string text(const StatsRow& row) const { return rate ? percentText(row.*value) : plainNumber(row.*value); }
    bool rises(const StatsRow& from, const StatsRow& to) const { return from.*value != to.*value; }
};
// clang-format off
inline constexpr std::array<SoulStat, 10> SOUL_STATS{{
    {"生命",     &StatValues::MaxHP},
    {"攻击",     &StatValues::Attack},
    {"防御",     &StatValues::Defence},
    {"暴击率",   &StatValues::CriticalRdm,   true},
    {"抗暴击率", &StatValues::DeCriticalRdm, true},
    {"破击几率", &StatValues::DeResistRdm,   true},
    {"格挡率",   &StatValues::ResistRdm,     true},
    {"格挡效果", &StatValues::Resist,        true},
    {"伤害率",   &StatValues::Damage,        true},
    {"免伤率",   &StatValues::DeDamage,      true},
}};
// clang-format on
