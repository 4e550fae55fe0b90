// The town's screens on which a hero is raised. Their tabs are quality, levels by experience, stars, and six skills.
#pragma once

#include "heroes/card_mgr.h"
#include "heroes/older/hero_page.h"
#include "heroes/older/hero_strip.h"

enum DevelopmentTab { DEVELOP_QUALITY = 1, DEVELOP_LEVELS, DEVELOP_STARS, DEVELOP_SKILLS };

std::string whyDevelopmentIsShut(DevelopmentTab tab);  // the reason why a tab is locked; the campaign opens the tabs
// Opens a tab, with the first hero of the list if none is given. If the tab is open, `leave` is called first; it closes
// the screen that leads here.
void openDevelopment(DevelopmentTab tab, int64_t hero = 0, const std::function<void()>& leave = {});

// ---- Parts that the tabs use

// A hero's values before or after a change. A popup compares both.
struct HeroSnapshot {
    int64_t dataId = 0, quality = 0, strength = 0;
    StatValues stats;
};
HeroSnapshot snapshotOf(const CardRecord& hero);

// The frame of the screen: the top bar, the tabs, the selected hero with stats, and the list of other heroes.
class DevelopmentView : public HeroPage {
public:
    DevelopmentView(DevelopmentTab first, int64_t hero);
    void refresh() override;  // refreshes the screen and the tab's panel
    void close() override;
    // Plays the hero's celebration and then shows the comparison. The materials fly to the hero. Touches are blocked
    // meanwhile.
    void celebrateRaise(const HeroSnapshot& before);
    // Shows a hero's new level before the server has received it.
    void showLevelAhead(int64_t level);
    void cheer();

    int64_t skillSlot = 1;  // the selected skill, which is kept when another hero is selected

private:
    void chooseTab(DevelopmentTab wanted);
    void chooseHero(int64_t hero);
    void buildPanel();
    void showHead(const CardRecord& hero);
    void flyMaterials();

    DevelopmentTab tab;
    std::shared_ptr<View> panel;
    std::shared_ptr<CardTableView> strip;
    bool celebrating = false;  // true while the screen still shows the hero's old values
};

// Create the panel of each tab for the selected hero. A new panel is created when the tab or the hero changes.
std::shared_ptr<View> makeQualityPanel(DevelopmentView& screen);
std::shared_ptr<View> makeLevelPanel(DevelopmentView& screen);
std::shared_ptr<View> makeStarPanel(DevelopmentView& screen);
std::shared_ptr<View> makeSkillPanel(DevelopmentView& screen);

// True if medals have raised the hero above the player's level, which limits levels by experience. The tab for levels
// then leads to the main screen's page, where the hero can rise further.
bool risesByMedals(const CardRecord& hero);

void loadDevelopment();
