// What the parts of the hero's details share. Each part has a file: talents, skills and fates in hero_detail_tabs.cpp,
// medals in hero_medals.cpp, advancement in hero_advancement.cpp, stars in hero_star_up.cpp.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_detail.h"

enum DetailTab { DETAIL_TALENTS = 1, DETAIL_SKILLS, DETAIL_ADVANCEMENT, DETAIL_PAGE };

struct HeroDetail {
    Ref<Layout> layer;
    HeroEntry hero;
    HeroTab list = HEROES_MARCHING;
    int index = 0;
    DetailTab tab = DETAIL_TALENTS;

    bool marches() const { return list == HEROES_MARCHING && hero.uuid != 0; }
};
inline HeroDetail heroDetail;

// ---- The frame
void refreshDetailHeader();  // stats, strength, levels, stars
void refreshDetailPoints();
void heroRaised();  // the list below and the purses have changed too
void showPriced(Button& button, const std::string& price);

// ---- Talents, skills and fates
void fillDetailTable(TableView& table);
void raiseSkill();

// Parts of lists that are as high as their texts need; all hangs in a node "top" at the upper edge, before a panel
// "back".
double setPartHeight(Node& part, double height);  // gives the height
// Puts texts below each other into the labels row1, row2 …, from a distance to the upper edge on; gives where they end.
double stackTexts(Node& part, const std::vector<std::string>& texts, double from);
// Each fate of a hero: who belongs to it, in green whom the player has, and what it brings.
std::vector<std::string> fateTexts(int64_t uuid, const CardRow& hero);

// ---- Medals
void startMedals();
void fillMedalPanel();
void watchMedalButton(double seconds);

// ---- Advancement
void fillAdvancement();

// ---- Stars
void closeStarUp();

void loadHeroMedals();
void loadHeroAdvancement();
void loadHeroStarUp();
