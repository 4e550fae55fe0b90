// The hero shop, third tab of the heroes' layer: its stock, renewals, prices and purchases.
#pragma once

#include "heroes/hero_layer.h"

std::vector<HeroEntry> heroesOnSale();  // those not yet sold
// `shown` runs when the shop stands, renewed if its time has come.
void openHeroShop(std::function<void()> shown = {});
void renewHeroShop();  // for diamonds
// `done` runs when the new hero has been shown.
void buyHero(const HeroEntry& hero, std::function<void()> done = {});

// ---- For the layer
void fillHeroOffer(Node& row, const HeroEntry& hero, int index);
void fillHeroShopBar(Node& layer);
void watchHeroShop(Node& layer);  // once a second while the tab is open
