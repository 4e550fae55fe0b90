// The loot of a fallen enemy: coins that fly to the balance, and items that lie there for a moment.
#pragma once

#include "battle/view/battle_view.h"

// Throws three to five coins. They land beside the enemy and then fly to `purse`, a position in the scene. `arrived` is
// called with the last one. Without `purse` they fade out where they lie.
void popIconsAnimation(BattleView& view, const Card& fallen, std::optional<Vec2> purse,
                       std::function<void()> arrived = {});

// Throws one item for each picture. `shown` is called when the last one has landed.
void popItemIconsAnimation(BattleView& view, const Card& fallen, const std::vector<std::string>& pictures,
                           std::function<void()> shown = {});
