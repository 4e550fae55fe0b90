// The damage formula. Replays depend on the number and order of its random draws.
#include "battle/rules/damage.h"

namespace {

double total(const Card& card, double StatValues::*stat) { return card.stat.*stat + card.statActive.*stat; }

// Returns a fighter's stat, raised by its percentage and by the fighter's buffs.
double power(const Card& card, double StatValues::*stat, double StatValues::*pct) {
    return card.stat.*stat * (1 + card.stat.*pct / 10000) + card.statActive.*stat;
}

bool isMagic(const Card& card) { return card.CardType == CardTypeTank || card.CardType == CardTypeMage; }

double attackPower(const Card& attacker) {
    return isMagic(attacker) ? power(attacker, &StatValues::Magic, &StatValues::MagicPct)
                             : power(attacker, &StatValues::Attack, &StatValues::AttackPct);
}

double defence(const Card& defender, bool magic) {
    if (defender.buffTypeDefence0()) return 0;
    return magic ? power(defender, &StatValues::MagicDefence, &StatValues::MagicDefencePct)
                 : power(defender, &StatValues::Defence, &StatValues::DefencePct);
}

// The least damage of any hit: a twentieth of the attacker's power.
double leastDamage(const Card& attacker) {
    const StatValues& stat = attacker.stat;
    return stat.Attack * (1 + stat.AttackPct / 10000) * 0.05 + stat.Magic * (1 + stat.MagicPct / 10000) * 0.05;
}

bool rolls(BattleRandom& random, double chance) { return random.RANDOM(1, 10000) / 100. <= chance; }

double throughMagicShield(Card& defender, double damage) {
    if (damage < defender.magicBuffshield) {
        defender.magicBuffshield -= damage;
        return 0;
    }
    damage -= defender.magicBuffshield;
    defender.removeMagicShield();
    return damage;
}

}  // namespace

DamageResult DamageFormula(const DamageInput& hit, BattleRandom& random) {
    const Card& attacker = hit.attacker;
    Card& defender = hit.defender;
    const bool isNormal = hit.type == BuffTypeNone, magic = isMagic(attacker);
    const double share = hit.pct / 10000;
    if (hit.type == BuffTypeHeal) return {(attackPower(attacker) * share + hit.add) * hit.times};
    if (!isNormal && hit.type != BuffTypeDamage) return {};

    const double bonus =
        1 + (total(attacker, &StatValues::Damage) / 10000 - total(defender, &StatValues::DeDamage) / 10000);
    double damage = ((attackPower(attacker) - defence(defender, magic)) * share + (isNormal ? 0 : hit.add)) * bonus;
    if (magic ? defender.isBuffTypeMagicDamage() : defender.isBuffTypePhysiDamage()) damage = 0;

    DamageResult result;
    const double critical =
        total(attacker, &StatValues::CriticalRdm) / 100 - total(defender, &StatValues::DeCriticalRdm) / 100;
    const double resist =
        total(defender, &StatValues::ResistRdm) / 100 - total(attacker, &StatValues::DeResistRdm) / 100;
    if (hit.forceCrit || rolls(random, critical)) {
        result.isCritical = true;
        damage *= 1.5 + total(attacker, &StatValues::Critical) / 10000;
    } else if (hit.forceResist || rolls(random, resist)) {
        result.isResisted = true;
        damage *= 0.7 - total(defender, &StatValues::Resist) / 10000;
    }

    if (damage <= 0) damage = leastDamage(attacker);
    if (damage <= 0 && !isNormal) damage = hit.add * 0.05;
    if (isNormal && magic && defender.magicBuffshield > 0) damage = throughMagicShield(defender, damage);
    result.HP = isNormal ? -damage : -damage * hit.times;
    return result;
}

const StuntPic& GetStuntPic(int index) {
    static constexpr StuntPic PICTURES[] = {
        {"QVskill01_27.png", "QVskill01_62.png", "QVskill01_31.png", "QVskill01_28.png", 12},
        {"QVskill01_23.png", "QVskill01_61.png", "QVskill01_26.png", "QVskill01_06.png", 10},
        {"QVskill01_24.png", "QVskill01_03.png", "QVskill01_26.png", "QVskill01_25.png", 11},
        {"QVskill01_29.png", "QVskill01_63.png", "QVskill01_31.png", "QVskill01_30.png", 13},
        {"QVskill01_02.png", "QVskill01_64.png", "QVskill01_26.png", "QVskill01_06.png", 14},
        {"QVskill01_32.png", "QVskill01_65.png", "QVskill01_34.png", "QVskill01_33.png", 15},
    };
    return PICTURES[index >= 1 && index <= int(std::size(PICTURES)) ? index - 1 : 0];
}

const char* BuffText(BuffType type) {
    static constexpr const char* NAMES[] = {"",     "伤害",     "治疗",     "增减属性",     "眩晕",         "沉默",
                                            "反伤", "吸血",     "麻痹",     "禁止任何动作", "永久增减属性", "击退",
                                            "击飞", "极限防御", "伤害转移", "变身"};
    return type < std::size(NAMES) ? NAMES[type] : "";
}
