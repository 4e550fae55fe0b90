// The boosters below the board: how many the player has of each, what it costs, and how often it was used.
#pragma once

#include "puzzle/rules/level.h"
#include "ui/view.h"

namespace puzzle {

constexpr int64_t itemOf(Booster booster) { return FIRST_BOOSTER_ITEM + booster; }
int64_t energyCharges();  // the charges of the energy bomb, a booster of the energy activity

// The bar with the boosters. Each cell of the bar has the number of its booster as its tag. The level's screen
// handles the taps.
class BoosterBar : public View {
public:
    BoosterBar(const Level& level, Ref<Node> prompt);  // `prompt` explains the chosen booster
    void refresh() override;

    std::map<int64_t, int> uses;  // how often each booster was used in this level, by its item
    bool isUsedUp(Booster booster) const;
    void finishedUsedItem(Booster booster);  // counts a use, and takes the booster from the bag
    void giveTemporary(Booster booster);

    std::optional<Booster> useItemType;  // the chosen booster, for which the player has yet to tap a cell
    void arm(std::optional<Booster> booster);
    // Marks a booster on the bar as recommended, or ends that. The booster for extra moves is only on the bar while it
    // is recommended.
    void recommend(Booster booster, bool marked = true);
    // A booster's place in the scene; the bar's middle if the booster isn't on the bar.
    Vec2 placeOf(Booster booster) const;
    NodePtr cellOf(Booster booster) const;  // a booster's cell on the bar; null if it isn't there

private:
    void reSetViewItemCount(Node& cell, Booster booster) const;

    const Level& level;
    const Ref<Node> prompt;
    std::set<Booster> recommended;
};

}  // namespace puzzle
