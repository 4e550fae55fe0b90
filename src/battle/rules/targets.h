// Whom a skill affects: the rules of its target kinds, and of the areas that some of them search.
#pragma once

#include "battle/rules/world.h"

struct TargetQuery {
    GameScene& world;
    Card* owner;
    Card* target;                                // the main target, or none
    double value1 = 0, value2 = 0;               // of a splash: opening angle in degrees, radius
    const std::vector<Card*>* points = nullptr;  // candidates of the kinds that search an area; none: everyone
};

// The rule of a `SkillTarget`. It replaces what `found` holds; that of an unknown kind finds nobody.
using TargetFunc = void (*)(const TargetQuery&, std::vector<Card*>& found);
TargetFunc GetTargetFunc(int kind);

// The same for a `BuffTyPointTarget`. The rule of kind 0 gives false: it narrows nothing.
using PointTargetFunc = bool (*)(const TargetQuery&, double range, std::vector<Card*>& found);
PointTargetFunc GetPointTargets(int kind);

enum : int { CardPosTypeUp = 1, CardPosTypeDown = 2 };
int CombatPosUnDown(const Card& card);
bool CombatPosIsOneColumn(const Card& a, const Card& b);
// The sector opens behind the centre, seen from the side that attacks it. `angle` is its whole width in degrees.
bool CombatPosIsInSector(const Card& centre, const Card& card, double angle, double radius);
