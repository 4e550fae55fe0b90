// The class of a hero's page. It is written in several files: the frame in hero_detail.cpp, talents, skills and fates
// in hero_detail_tabs.cpp, medals in hero_medals.cpp, advancement in hero_advancement.cpp.
#pragma once

#include "engine/figure.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_detail.h"
#include "ui/view.h"

enum DetailTab { DETAIL_TALENTS = 1, DETAIL_SKILLS, DETAIL_ADVANCEMENT, DETAIL_PAGE };

class HeroDetailView : public View {
public:
    HeroDetailView(const HeroEntry& hero, HeroTab list, int index, DetailTab tab);
    void refresh() override;

    void switchTab(DetailTab chosen);
    void rest();
    void openStarUp();
    void strengthenOnce();
    void raiseSkill();
    std::shared_ptr<Button> skillButton() const;  // the button that raises the skill; null unless it can be seen

    // Celebrates that the hero was raised, and shows how much each stat has gained.
    void showRaised(const std::string& words, const char* sound);

private:
    bool marches() const { return list == HEROES_MARCHING && hero.unit(); }
    void closed() override;

    // ---- The frame of the hero's page
    bool canAdvance() const;
    void refreshHeader();
    void refreshLayerView();
    void refreshPoints();

    // ---- Talents, skills and fates
    void fillTalents();
    void fillSkills();
    double fillSkillsPart(Node& part, int row);  // fills a part of the skills' tab and returns its height
    double fillAttributes(Node& part);
    double fillStunt(Node& part);
    void skillRaised();

    // ---- Medals
    int64_t medalCost(int64_t levels) const;
    void fillMedalPanel();
    void openStrip();
    void watchMedalButton(double seconds);
    void strengthen(int64_t levels);

    // ---- Advancement
    Row<AdvancedRow> stepRow(int64_t step) const;
    int64_t stepsTaken() const;
    std::vector<const CardRecord*> restingCopies(int64_t dataId) const;  // those that an advancement may use up
    const char* lacksForDiamonds(const AdvancedRow& row) const;
    Row<AdvancedRow> nextStep() const;
    void fillAdvancement();
    void fillCopies(const AdvancedRow& row);
    void fillAdvancePrices(const AdvancedRow& row);
    void fillBonus(Node& block, const char* title, int64_t step);
    void advanceWithStones();
    void advanceWithDiamonds();
    void flyCopies(const std::vector<size_t>& slots);
    void advanced();

    const HeroEntry hero;
    const HeroTab list;
    const int index;  // the hero's position in the list
    DetailTab tab;

    std::array<int64_t, 5> shownStats{};  // the values that are shown now: attack, both defences, HP, strength
    std::shared_ptr<Figure> figure;
    int64_t figureOf = 0;  // data id of the hero that `figure` shows

    struct {
        int count = 0;          // taps on the button "+1" since the buttons for more levels were hidden
        double selectTime = 0;  // seconds for which the button has been held
        double stripLeft = 0;   // seconds until the buttons for more levels are hidden
    } checkMenuTable;
};

void openStarUp(const HeroEntry& hero);  // opens the popup for a hero's next star (hero_star_up.cpp)

// ---- Functions that the town's page of a hero uses, too

// Plays what a hero does after a tap: the hero cheers and shows the first two skills in turn.
void showOff(Figure& figure, const CardRow& hero);

// Functions for parts of lists whose height depends on their texts. A part's contents are children of its node "top",
// which is at the upper edge, in front of the panel "back".
double setPartHeight(Node& part, double height);  // sets a part's height and returns it
// Writes texts into the labels row1, row2 …, one below the other, beginning `from` points below the upper edge. Returns
// where they end.
double stackTexts(Node& part, const std::vector<std::string>& texts, double from);
// Describes each fate of a hero: its heroes, with those that the player has in green, and its bonus.
std::vector<std::string> fateTexts(int64_t uuid, const CardRow& hero, bool onPaper = false);
