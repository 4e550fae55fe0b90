// Currencies as players see them: pictures, names and a sentence each, by the kinds of a reward ("money", "gold", "cup"
// …).
#pragma once

// Empty for an unknown kind.
std::string RewardTypePic(std::string_view kind);
std::string RewardTypeName(std::string_view kind);
std::string RewardTypeNote(std::string_view kind);

// Item-style pictures of the four currencies that shops charge, and the small icons of top bars.
std::string CoinPic(std::string_view kind);
std::string CoinPic2(std::string_view kind);

// The small icon of what an offer of the numbered shops is paid in; "" for none.
std::string getCurrencyIcon(int currency);

constexpr int FestShopCostGoodsID = 540008;  // what the festival shop charges
