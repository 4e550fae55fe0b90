// The boosters below the board: what the player holds of each, what it costs, and how often he has used it.
#pragma once

#include "puzzle/rules/level.h"
#include "ui/view.h"

namespace puzzle {

constexpr int64_t itemOf(Booster booster) { return FIRST_BOOSTER_ITEM + booster; }
int64_t energyCharges();  // of the activity's bomb

// A cell's tag is its booster. The level's screen answers the taps.
class BoosterBar : public View {
public:
    BoosterBar(const Level& level, Ref<Node> prompt);  // the prompt says what an armed booster does
    void refresh() override;

    std::map<int64_t, int> uses;  // in this level, by item
    bool isUsedUp(Booster booster) const;
    void finishedUsedItem(Booster booster);  // takes it from the bag
    void giveTemporary(Booster booster);

    std::optional<Booster> useItemType;  // it is armed, and waits for its cell
    void arm(std::optional<Booster> booster);
    void recommend(Booster booster, bool marked = true);  // extra moves only stand on the bar while they are
    Vec2 placeOf(Booster booster) const;                  // in the scene; the bar's middle for one that it doesn't hold
    NodePtr cellOf(Booster booster) const;                // none then

private:
    void reSetViewItemCount(Node& cell, Booster booster) const;

    const Level& level;
    const Ref<Node> prompt;
    std::set<Booster> recommended;
};

}  // namespace puzzle
