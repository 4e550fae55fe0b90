// The older screens that raise one hero, under one bar of tabs: quality, levels by experience, stars, six skills.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"

enum DevelopmentTab { DEVELOP_QUALITY = 1, DEVELOP_LEVELS, DEVELOP_STARS, DEVELOP_SKILLS };

struct Development {
    Ref<Layout> layer;  // none while it is closed
    Ref<Layout> panel;  // what the open tab shows
    DevelopmentTab tab = DEVELOP_QUALITY;
    int64_t cardUUID = 0;  // the hero; he stays chosen when it closes

    CardRecord* hero() const { return GetCardMgr().getUnit(cardUUID); }
};
inline Development gui30Data;

// Without a hero the first of the list. A tab that the campaign hasn't opened yet refuses.
void openDevelopment(DevelopmentTab tab, int64_t hero = 0);
void closeDevelopment();

// ---- For the tabs
void refreshDevelopment();   // head, strip of heroes and panel
void showDevelopmentHead();  // the hero with his stats alone

// What a hero was before and is after a raise; a popup sets both side by side.
struct HeroSnapshot {
    int64_t dataId = 0, quality = 0, strength = 0;
    StatValues stats;
};
HeroSnapshot snapshotOf(const CardRecord& hero);
// Covers the screen while the hero celebrates, then shows the comparison, with a text below it.
void celebrateRaise(const HeroSnapshot& before, const std::string& gain = "");

// Each tab's panel: what it shows, and what it does before it or its hero goes.
void showQualityPanel(Layout& panel);
void showLevelPanel(Layout& panel);
void leaveLevelPanel();
void showStarPanel(Layout& panel);
void showSkillPanel(Layout& panel);

void loadDevelopment();
void loadDevelopmentLevels();
void loadDevelopmentStars();
void loadDevelopmentSkills();
