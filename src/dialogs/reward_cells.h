// What a gift, task or day will give, as plates that tell more when they are held.
#pragma once

#include "engine/widgets.h"
#include "runtime/reward_table.h"

// The button holds a plate `plate`. A label `name` in it, if there is one, gets the thing's name.
void showRewardCell(const std::shared_ptr<Button>& cell, const Reward& reward);
// The same for the buttons NAME1, NAME2 … below `parent`; those left over are hidden.
void showRewardCells(Node& parent, const std::string& name, const std::vector<Reward>& rewards);
