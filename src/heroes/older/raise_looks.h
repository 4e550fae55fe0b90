// What the older screens that raise a hero or his equipment show in the same way.
#pragma once

#include "engine/widgets.h"
#include "heroes/card_record.h"

// "赵云+2": with the step within his tier of quality.
std::string nameWithQuality(int64_t dataId, int64_t quality);
// As many pips as that step; the node is the template `pips` of layout QVGui09.01.
void showQualityPips(Node& pips, int64_t quality);
// How far a quality has come through the six tiers, and how far it is to the next.
void showQualityLadder(Node& ladder, int64_t quality);

// Puts the hero into that node, unless he stands there already.
void standHero(Node& place, int64_t dataId, double factor);
void cheerHero(Node& place);
// The star of that number, from 1, falls into its place.
void dropStar(Stars& stars, int number);

// For a button's second line: gold coins, red while the player has too few.
std::string moneyPriceText(int64_t money);
// A material in its cell: picture, and how many of it are held and needed.
void showMaterial(Node& cell, int64_t goods, int64_t needed);
