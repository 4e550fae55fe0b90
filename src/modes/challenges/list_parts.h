// Elements that the lists of the challenges and the arena have in common: rewards, heroes, ranks.
#pragma once

#include "engine/widgets.h"
#include "heroes/hero_layer.h"
#include "runtime/reward_table.h"

std::string timesText(int64_t count);  // a number of rewards, such as "x9999" or "x1.5万"

std::vector<Reward> prizesOfDrops(const std::vector<int64_t>& drops);
// Shows rewards on the buttons prize1, prize2 … of a row, and hides the buttons that aren't needed. Each button
// contains a `Plate` with the name `icon` for the reward's picture. Holding a finger on the button shows details.
// `countText`, if given, formats the counts.
void fillPrizes(Node& row, const std::vector<Reward>& prizes, std::string (*countText)(int64_t) = nullptr);

// The contents of a cell of the layout SMGui05.11: a hero's portrait. Without a hero the cell is empty, or shows a
// padlock.
struct HeroCell {
    int64_t dataId = 0, advanced = 0;
    bool locked = false, banned = false;
};
std::shared_ptr<Button> fillHeroCell(Node& cell, const HeroCell& hero);

// Fills the members `ground`, `medal` and `rank` of a row. The first three ranks have a medal in place of the text.
void fillRankBadge(Node& row, int64_t rank, const std::string& words = "");

// A button of a view or a row, for the guide; nothing if it doesn't exist.
std::shared_ptr<Button> findButton(const NodePtr& within, const std::string& name);
