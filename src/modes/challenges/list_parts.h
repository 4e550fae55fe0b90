// What the lists of the challenges and the arena have in common: prizes, heroes' cells, ranks.
#pragma once

#include "engine/widgets.h"
#include "heroes/hero_layer.h"
#include "runtime/reward_table.h"

std::string timesText(int64_t count);  // "x9999", "x1.5万"

std::vector<Reward> prizesOfDrops(const std::vector<int64_t>& drops);
// Fills the buttons prize1, prize2 … of a row, each around a plate `icon`, and hides those left over. Holding one tells
// what it is. Counts are plain numbers unless `countText` words them.
void fillPrizes(Node& row, const std::vector<Reward>& prizes, std::string (*countText)(int64_t) = nullptr);

// A cell of layout SMGui05.11. One without a hero is empty, or shows a padlock.
struct HeroCell {
    int64_t dataId = 0, advanced = 0;
    bool locked = false, banned = false;
};
std::shared_ptr<Button> fillHeroCell(Node& cell, const HeroCell& hero);

// The members `ground`, `medal` and `rank` of a row. The first three have a medal in place of the words.
void fillRankBadge(Node& row, int64_t rank, const std::string& words = "");

// A button of a view or a row, for the guide; nothing while that isn't there.
GuideAnchor anchorOfButton(const NodePtr& within, const std::string& name);
