// The view of a hero's details, for the files that it is written in: the frame in hero_detail.cpp, talents, skills and
// fates in hero_detail_tabs.cpp, medals in hero_medals.cpp, advancement in hero_advancement.cpp.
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
    NodePtr skillButton() const;  // none unless it can be seen

    // The hero has grown: he cheers, and each stat shows what it has gained since it was last drawn.
    void showRaised(const std::string& words, const char* sound);

private:
    bool marches() const { return list == HEROES_MARCHING && hero.unit(); }
    void closed() override;

    // ---- The frame
    bool canAdvance() const;
    void refreshHeader();
    void refreshLayerView();
    void refreshPoints();

    // ---- Talents, skills and fates
    void fillTalents();
    void fillSkills();
    double fillSkillsPart(Node& part, int row);  // gives its height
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
    int64_t restingCopies(int64_t dataId) const;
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
    const int index;  // in that list
    DetailTab tab;

    std::array<int64_t, 5> shownStats{};  // attack, both defences, HP, strength
    std::shared_ptr<Figure> figure;
    int64_t figureOf = 0;  // data id

    struct {
        int count = 0;          // taps on +1 since the strip of larger steps last closed
        double selectTime = 0;  // seconds for which +1 has been held
        double stripLeft = 0;   // seconds
        bool endsHold = false;  // the next tap is only the finger leaving after a long press
    } checkMenuTable;
};

void openStarUp(const HeroEntry& hero);  // hero_star_up.cpp

// ---- Also for the older details

// What a hero does when he is tapped: he cheers and shows his first two skills, in turn.
void showOff(Figure& figure, const CardRow& hero);

// Parts of lists that are as high as their texts need; all hangs in a node "top" at the upper edge, before a panel
// "back".
double setPartHeight(Node& part, double height);  // gives the height
// Puts texts below each other into the labels row1, row2 …, from a distance to the upper edge on; gives where they end.
double stackTexts(Node& part, const std::vector<std::string>& texts, double from);
// Each fate of a hero: who belongs to it, in green whom the player has, and what it brings.
std::vector<std::string> fateTexts(int64_t uuid, const CardRow& hero, bool onPaper = false);
