// The damage formula: what one hit, or one tick of a buff, does to a figure's HP.
#pragma once

#include "battle/rules/battle_random.h"
#include "battle/rules/card.h"

struct DamageInput {
    const Card& attacker;
    Card& defender;                               // its magic shield wears off
    BuffType type = BuffTypeNone;                 // none: a normal attack; else BuffTypeDamage or BuffTypeHeal
    double pct = 10000;                           // share of the attacker's power
    double add = 0;                               // buffs: flat part
    double times = 1;                             // buffs: share that this tick delivers
    bool forceCrit = false, forceResist = false;  // outcomes of the buff's first tick, which then draw nothing
};

struct DamageResult {
    double HP = 0;  // negative for damage
    bool isCritical = false, isResisted = false;
};

DamageResult DamageFormula(const DamageInput& hit, BattleRandom& random);

// The pictures of a stunt's splash by a hero's `BackGround`, 1 to 6, and the tag of its text panel. Others count as 1.
struct StuntPic {
    const char *bar, *net, *line, *blur;
    int tag;
};
const StuntPic& GetStuntPic(int index);

// What players call buff types 1 to 15; "" for the later ones.
const char* BuffText(BuffType type);
