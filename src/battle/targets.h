// Whom a skill affects: the rules of its target kinds, and of the areas that some of them search.
#pragma once

#include "battle/world.h"

struct TargetQuery {
    GameScene& world;
    Card* owner;
    Card* target;  // the main target, or none
    double value1 = 0, value2 = 0;             // of kind 28: opening angle in degrees, radius
    const std::vector<Card*>* points = nullptr;  // candidates of kinds 8, 13, 26, 32; none: everyone
};

// Kinds 1 to 33. An unknown kind finds nobody.
void GetTargets(int kind, const TargetQuery& query, std::vector<Card*>& found);
// Area kinds. False for kind 0, which narrows nothing; kinds without a rule find nobody.
bool GetPointTargets(int kind, const TargetQuery& query, double range, std::vector<Card*>& found);
