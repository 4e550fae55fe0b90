// The player's heroes on the main screen: who marches, with temporary levels for idle gold, who rests, and the hero
// shop.
#pragma once

#include "engine/widgets.h"
#include "runtime/repository.h"

struct CardRecord;

enum HeroTab { HEROES_MARCHING = 1, HEROES_RESTING, HEROES_ON_SALE };

// A hero in one of the lists. His record is looked up each time: answers replace and delete records.
struct HeroEntry {
    int64_t uuid = 0;                          // 0 for one on sale
    int showNum = 1;                           // how many alike rest
    int64_t dataId = 0, place = 0, price = 0;  // of one on sale
    int currency = 0;
    CardRecord* unit() const;
    Row<CardRow> data() const;
};

// What the button for one more place buys: the layer that was opened last says it.
enum WorkSpace { NO_PLACES, HERO_PLACES, TREASURE_PLACES };
inline WorkSpace WorkSpaceType = NO_PLACES;
void SMGui0302_01();  // that button, for the layers that show it

NodePtr CardLayer_init(const NodePtr& parent);
void showHeroTab(HeroTab tab);  // if the layer is open
std::vector<HeroEntry> heroesOf(HeroTab tab);
int64_t marchingHeroes();
void CardLayerRefreshView();             // lists and numbers anew, if the layer is open
void refreshCardCellAtIndex(int index);  // a marching hero has changed; places count from 0
void refreshFlagNode();                  // the dragon soul has changed
void openHeroDetail(int index);          // of the open tab
// The dragon soul's own screen, behind its gates; `seen` as for `SoulLayer_init`.
void openDragonSoul(bool fromGuide = false, std::function<void()> seen = {});

// ---- What the guide points at: nothing while it isn't on the screen
struct GuideAnchor {
    Vec2 at;
    std::shared_ptr<Button> button;
};
GuideAnchor getLevelupMenuPoint();
GuideAnchor getNextLevelPoint();  // the same, of the hero with the lowest level
GuideAnchor getCardDetailMenuPoint();
GuideAnchor getRisingCardMenuPoint();  // the same, of the first hero who can take a star
GuideAnchor getBuyCardMenuPoint();
GuideAnchor getSetWorkMenuPoint();  // of the first resting hero who may march
GuideAnchor getAddWorkCountPoint();
GuideAnchor getSoulOpenMenuPoint();
std::array<Vec2, 3> getTopMenuPosition();  // the three tabs
