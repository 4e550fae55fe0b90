// What a fallen enemy throws: coins that fly to the purse, items that lie there for a moment.
#pragma once

#include "battle/view/battle_view.h"

// Three to five coins. They land beside the fallen, then fly to `purse`, a place of the scene; `arrived` comes with the
// last. Without a purse they fade where they lie.
void popIconsAnimation(BattleView& view, const Card& fallen, std::optional<Vec2> purse,
                       std::function<void()> arrived = {});

// One for each picture. `shown` comes once the last has landed, to say what was won.
void popItemIconsAnimation(BattleView& view, const Card& fallen, const std::vector<std::string>& pictures,
                           std::function<void()> shown = {});
