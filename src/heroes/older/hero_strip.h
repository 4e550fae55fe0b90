// Parts that the older hero screens share.
#pragma once

#include "engine/widgets.h"

// The player's heroes as the older list shows them while it is open, else in its usual order.
std::vector<int64_t> olderHeroOrder();

// A strip of heroes that goes sideways, without those below a level; a tap on one calls `choose`. It opens with the
// chosen one in view.
void fillHeroStrip(TableView& strip, int64_t chosen, std::function<void(int64_t hero)> choose, int64_t fromLevel = 0,
                   bool (*hasPoint)(int64_t hero) = nullptr);

// For a button's second line: gold coins, red while the player has too few.
std::string moneyPriceText(int64_t money);

// A material on its button: picture, and how many of it are held and needed. A tap leads to where it comes from.
void showMaterial(Button& slot, int64_t goods, int64_t needed);
