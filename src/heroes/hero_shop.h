// The hero shop, the third tab of the heroes' layer: offers, renewals, prices and purchases.
#pragma once

#include "heroes/hero_layer.h"
#include "ui/view.h"

std::vector<HeroEntry> heroesOnSale();  // the offers that aren't sold yet, free heroes first
std::string heroOfferPrice(const HeroEntry& hero, int index);
// True if this hero, given by data id, is one of the two that the guide promises for free.
bool isFreeRecruit(int64_t hero);
bool freeHeroIsOnSale();

// Open the hero shop, and buy a hero there. The heroes' layer must be open. `shown` is called when the shop is open and
// its offers are up to date, `done` when the new hero was shown.
void openHeroShop(std::function<void()> shown = {});
void buyHero(const HeroEntry& hero, std::function<void()> done = {});

// The bar below the offers. It always exists, but is only visible in the shop's tab.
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

    int64_t nextTry = 0;           // time of the next attempt to renew the offers
    std::set<int64_t> paidAnyway;  // heroes that the player has chosen to pay for, though the fragments were complete
};
