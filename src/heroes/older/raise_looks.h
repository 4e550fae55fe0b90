// Elements that the town's screens for raising heroes and equipment have in common.
#pragma once

#include "engine/widgets.h"

// Shows the quality's step within its tier as dots. The node is the template `pips` of the layout QVGui09.01.
void showQualityPips(Node& pips, int64_t quality);
// Shows a hero's progress through the six tiers of quality, and the steps to the next tier or to the highest quality.
void showQualityLadder(Node& ladder, int64_t quality);

void cheerHero(Node& place);  // plays the cheering animation of the hero at that place
// Lets a new star fall into its place. Stars count from 1.
void dropStar(Stars& stars, int number);

// Returns an amount of gold coins for a button's second line. It is red if the player has too few.
std::string moneyPriceText(int64_t money);
// Shows a material with its picture, and how many the player has and needs.
void showMaterial(Node& cell, int64_t goods, int64_t needed);
