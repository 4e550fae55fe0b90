// Currencies as players see them: pictures, names and a sentence each.
#pragma once

#include "runtime/reward_table.h"

// Empty for what is no currency.
std::string RewardTypePic(RewardKind kind);
std::string RewardTypeName(RewardKind kind);
std::string RewardTypeNote(RewardKind kind);

// Item-style pictures of the four currencies that shops charge, and the small icons of top bars.
std::string CoinPic(std::string_view currency);
std::string CoinPic2(std::string_view currency);

// The small icon of what an offer of the numbered shops is paid in; "" for none.
std::string getCurrencyIcon(int currency);

constexpr int FestShopCostGoodsID = 540008;  // what the festival shop charges
