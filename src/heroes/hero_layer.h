// The heroes' tab of the main screen. Its lists are the marching heroes, whose temporary levels cost idle gold, the
// resting heroes, and the hero shop.
#pragma once

#include "engine/widgets.h"
#include "runtime/repository.h"

struct CardRecord;

enum HeroTab { HEROES_MARCHING = 1, HEROES_RESTING, HEROES_ON_SALE };

// A hero in one of the lists. The record is looked up each time, because answers can replace and delete records.
struct HeroEntry {
    int64_t uuid = 0;  // the hero's id; 0 for a hero on sale
    int showNum = 1;   // number of equal resting heroes in this row
    // The hero's data id, place and price in the shop; only used for heroes on sale.
    int64_t dataId = 0, place = 0, price = 0;
    int currency = 0;
    CardRecord* unit() const;
    Row<CardRow> data() const;
    bool operator==(const HeroEntry&) const = default;
};

// Buy one more place for a hero or a treasure. If it costs diamonds, the player is asked first.
void buyHeroPlace();
void buyTreasurePlace();

NodePtr CardLayer_init(const NodePtr& parent);
void showHeroTab(HeroTab tab);  // opens a tab of the heroes' layer; does nothing while the layer is closed
std::vector<HeroEntry> heroesOf(HeroTab tab);
int64_t marchingHeroes();
void CardLayerRefreshView();             // redraws the layer if it is open
void refreshCardCellAtIndex(int index);  // redraws a marching hero; positions count from 0
void refreshFlagNode();                  // redraws the dragon soul
void openHeroDetail(int index);          // opens the page of a hero in the open tab
// Opens the dragon soul's screen if it isn't locked. `seen` is passed to `SoulLayer_init`.
void openDragonSoul(bool fromGuide = false, std::function<void()> seen = {});

// ---- The buttons that the guide points at. They are null while there is no such button, but they may be hidden
std::shared_ptr<Button> getLevelupMenuPoint();
std::shared_ptr<Button> getNextLevelPoint();  // the level button of the hero with the lowest level
std::shared_ptr<Button> getCardDetailMenuPoint();
std::shared_ptr<Button> getRisingCardMenuPoint();  // the details button of the first hero who can get another star
std::shared_ptr<Button> getBuyCardMenuPoint();
std::shared_ptr<Button> getSetWorkMenuPoint();  // the button of the first resting hero who can join the march
std::shared_ptr<Button> getAddWorkCountPoint();
std::shared_ptr<Button> getSoulOpenMenuPoint();
std::shared_ptr<Button> getTopMenuPosition(HeroTab tab);
