// Picture, name and description of each currency.
#pragma once

#include "runtime/reward_table.h"

// The picture, name and description of a currency. The texts are empty if `kind` isn't a currency.
std::string RewardTypePic(RewardKind kind);
std::string RewardTypeName(RewardKind kind);
std::string RewardTypeNote(RewardKind kind);

// Pictures of the four currencies that shops use: large ones like those of items, and small ones for top bars.
std::string CoinPic(std::string_view currency);
std::string CoinPic2(std::string_view currency);

// Returns the small icon of a currency by its number. Shops' offers name their currency by that number. "" if there is
// no icon.
std::string getCurrencyIcon(int currency);

constexpr int FestShopCostGoodsID = 540008;  // the item that the festival shop takes as payment
