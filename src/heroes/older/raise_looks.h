// What the older screens that raise a hero or his equipment show in the same way.
#pragma once

#include "engine/widgets.h"

// As many pips as the quality's step in its tier; the node is the template `pips` of layout QVGui09.01.
void showQualityPips(Node& pips, int64_t quality);
// How far a quality has come through the six tiers, and how far it is to the next.
void showQualityLadder(Node& ladder, int64_t quality);

void cheerHero(Node& place);  // who stands there
// The star of that number, from 1, falls into its place.
void dropStar(Stars& stars, int number);

// For a button's second line: gold coins, red while the player has too few.
std::string moneyPriceText(int64_t money);
// A material in its cell: picture, and how many of it are held and needed.
void showMaterial(Node& cell, int64_t goods, int64_t needed);
