// The 34 stats that rows of the Stats table, heroes and fighters have in common.
#pragma once

// The values of all stats. Rates, chances and stats with Pct in their names are in ten-thousandths.
struct StatValues {
    double HP = 0, HPPct = 0, MaxHP = 0, MaxHPPct = 0, MP = 0, MPPct = 0, MaxMP = 0, MaxMPPct = 0;
    double Attack = 0, AttackPct = 0, Defence = 0, DefencePct = 0;
    double CriticalRdm = 0, Critical = 0, DeCriticalRdm = 0, ResistRdm = 0, Resist = 0, DeResistRdm = 0;
    double Damage = 0, DeDamage = 0;
    double LifeReply = 0, LifeReplyPct = 0, EnergyRecovery = 0, EnergyRecoveryPct = 0;
    double AttackInterval = 0, AttackIntervalPct = 0, AttackDelayed = 0;
    double Anger = 0, AngerRecovery = 0;
    double Magic = 0, MagicPct = 0, MagicDefence = 0, MagicDefencePct = 0;
    double MovingSpeed = 0;
};

struct StatName {
    const char* name;
    double StatValues::*value;
    double StatValues::*pct = nullptr;  // the stat of the same name with "Pct", if there is one
};

// clang-format off
// All stats with their names.
#define STAT(name) {#name, &StatValues::name}
#define STAT_WITH_PCT(name) {#name, &StatValues::name, &StatValues::name##Pct}
inline constexpr StatName STATS[] = {
    STAT_WITH_PCT(HP),       STAT(HPPct),
    STAT_WITH_PCT(MaxHP),    STAT(MaxHPPct),
    STAT_WITH_PCT(MP),       STAT(MPPct),
    STAT_WITH_PCT(MaxMP),    STAT(MaxMPPct),
    STAT_WITH_PCT(Attack),   STAT(AttackPct),
    STAT_WITH_PCT(Defence),  STAT(DefencePct),
    STAT(CriticalRdm),       STAT(Critical),
    STAT(DeCriticalRdm),     STAT(ResistRdm),
    STAT(Resist),            STAT(DeResistRdm),
    STAT(Damage),            STAT(DeDamage),
    STAT_WITH_PCT(LifeReply), STAT(LifeReplyPct),
    STAT_WITH_PCT(EnergyRecovery), STAT(EnergyRecoveryPct),
    STAT_WITH_PCT(AttackInterval), STAT(AttackIntervalPct),
    STAT(AttackDelayed),     STAT(Anger),
    STAT(AngerRecovery),     STAT_WITH_PCT(Magic),
    STAT(MagicPct),          STAT_WITH_PCT(MagicDefence),
    STAT(MagicDefencePct),   STAT(MovingSpeed),
};
// clang-format on
#undef STAT
#undef STAT_WITH_PCT
static_assert(std::size(STATS) == 34);

inline StatValues& operator+=(StatValues& sum, const StatValues& more) {
    for (auto& stat : STATS) sum.*stat.value += more.*stat.value;
    return sum;
}
