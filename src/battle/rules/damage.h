// The damage formula: what one hit, or one tick of a buff, does to a figure's HP.
#pragma once

#include "battle/rules/battle_random.h"
#include "battle/rules/card.h"

struct DamageInput {
    const Card& attacker;
    Card& defender;  // the fighter that is hit; its magic shield wears off
    // The kind of hit: BuffTypeNone for a normal attack, else BuffTypeDamage or BuffTypeHeal.
    BuffType type = BuffTypeNone;
    double pct = 10000;                           // the share of the attacker's power, in ten-thousandths
    double add = 0;                               // the fixed amount that a buff adds
    double times = 1;                             // the part of a buff's whole effect that one tick has
    bool forceCrit = false, forceResist = false;  // whether a buff's first tick was critical or resisted
};

struct DamageResult {
    double HP = 0;  // the change of the health; negative for damage
    bool isCritical = false, isResisted = false;
};

DamageResult DamageFormula(const DamageInput& hit, BattleRandom& random);

// The pictures that cover the screen when a hero starts a special skill, and the tag of the text panel. There are six
// sets, counted from 1. Any other `index` counts as 1.
struct StuntPic {
    const char *bar, *net, *line, *blur;
    int tag;
};
const StuntPic& GetStuntPic(int index);

// The names of the buff types 1 to 15 for players; "" for later types.
const char* BuffText(BuffType type);
