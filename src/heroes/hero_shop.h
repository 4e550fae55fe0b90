// The hero shop, third tab of the heroes' layer: its stock, renewals, prices and purchases.
#pragma once

#include "heroes/hero_layer.h"
#include "ui/view.h"

std::vector<HeroEntry> heroesOnSale();  // those not yet sold
std::string heroOfferPrice(const HeroEntry& hero, int index);
bool isFreeRecruit(int64_t hero);  // by his data id: one of the two whom the guide promises

// These two act on the open heroes' layer. `shown` runs when the shop stands, renewed if its time has come; `done` when
// the new hero has been shown.
void openHeroShop(std::function<void()> shown = {});
void buyHero(const HeroEntry& hero, std::function<void()> done = {});

// The bar below the offers. It belongs to the layer on every tab, and is visible on the shop's.
class HeroShopBar : public View {
public:
    HeroShopBar();
    void refresh() override;
    void enter(std::function<void()> shown);
    void buy(const HeroEntry& hero, std::function<void()> done);

private:
    void checkShop();
    void renewStock(std::function<void()> then);
    void renewForDiamonds();

    int64_t nextTry = 0;  // of a renewal whose time has come
};
