// Finds the figures that a skill affects, by its kind of targets and by the area that it searches.
#pragma once

#include "battle/rules/world.h"

struct TargetQuery {
    GameScene& world;
    Card* owner;
    Card* target;                                // the skill's main target; null if there is none
    double value1 = 0, value2 = 0;               // for a splash attack: its opening angle in degrees, its radius
    const std::vector<Card*>* points = nullptr;  // the figures in the searched area; null: all figures
};

// The rule of a `SkillTarget`. It puts the targets into `found`, in place of what was there. Unknown kinds find nobody.
using TargetFunc = void (*)(const TargetQuery&, std::vector<Card*>& found);
TargetFunc GetTargetFunc(int kind);

// The rule of a `BuffTyPointTarget`, which puts the figures of the area into `found`. It returns false for kind 0,
// which has no limit.
using PointTargetFunc = bool (*)(const TargetQuery&, double range, std::vector<Card*>& found);
PointTargetFunc GetPointTargets(int kind);

enum : int { CardPosTypeUp = 1, CardPosTypeDown = 2 };
int CombatPosUnDown(const Card& card);
bool CombatPosIsOneColumn(const Card& a, const Card& b);
// Whether a figure stands in the sector behind `centre`, seen from the side that attacks. `angle` is the sector's whole
// width in degrees.
bool CombatPosIsInSector(const Card& centre, const Card& card, double angle, double radius);
