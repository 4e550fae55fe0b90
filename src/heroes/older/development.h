// The older screens that raise one hero, under one bar of tabs: quality, levels by experience, stars, six skills.
#pragma once

#include "heroes/card_mgr.h"
#include "heroes/older/hero_strip.h"
#include "runtime/declared.h"
#include "ui/view.h"

enum DevelopmentTab { DEVELOP_QUALITY = 1, DEVELOP_LEVELS, DEVELOP_STARS, DEVELOP_SKILLS };

// What stays chosen when the screen closes.
struct Development {
    int64_t cardUUID = 0;
    int64_t skillSlot = 1;

    CardRecord* hero() const;
};
inline Declared<Development> gui30Data;

std::string whyDevelopmentIsShut(DevelopmentTab tab);  // until the campaign has opened it
// Without a hero the first of the list. A shut tab refuses; only past that is `leave` called, which closes the screen
// that leads here.
void openDevelopment(DevelopmentTab tab, int64_t hero = 0, const std::function<void()>& leave = {});

// ---- For the tabs

// What a hero was before and is after a raise; a popup sets both side by side.
struct HeroSnapshot {
    int64_t dataId = 0, quality = 0, strength = 0;
    StatValues stats;
};
HeroSnapshot snapshotOf(const CardRecord& hero);

// The frame: bar, tabs, the hero with his stats, and the strip of the others.
class DevelopmentView : public View {
public:
    explicit DevelopmentView(DevelopmentTab first);
    void refresh() override;  // the panel too
    void close() override;
    // Covers the screen while the hero celebrates, then shows the comparison. The materials fly to him.
    void celebrateRaise(const HeroSnapshot& before);
    // The head, with a level that the server hasn't heard of yet.
    void showLevelAhead(int64_t level);
    void cheer();

private:
    void chooseTab(DevelopmentTab wanted);
    void chooseHero(int64_t hero);
    void buildPanel();
    void showHead(const CardRecord& hero);
    void flyMaterials();

    DevelopmentTab tab;
    std::shared_ptr<View> panel;
    std::shared_ptr<CardTableView> strip;
    bool celebrating = false;  // the screen still shows him as he was
};

// What each tab shows of the chosen hero. Another tab or hero gets a new panel.
std::shared_ptr<View> makeQualityPanel(DevelopmentView& screen);
std::shared_ptr<View> makeLevelPanel(DevelopmentView& screen);
std::shared_ptr<View> makeStarPanel(DevelopmentView& screen);
std::shared_ptr<View> makeSkillPanel(DevelopmentView& screen);

void loadDevelopment();
