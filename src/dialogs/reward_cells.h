// Shows the rewards of a gift, task or day as plates. Holding a finger on a plate shows details.
#pragma once

#include "engine/widgets.h"
#include "runtime/reward_table.h"

// Shows a reward on a button that contains a plate `plate`. If the button also has a label `name`, it shows the
// reward's name.
void showRewardCell(const std::shared_ptr<Button>& cell, const Reward& reward);
// Shows a list of rewards on the buttons NAME1, NAME2 … below `parent`, and hides the buttons that aren't needed.
void showRewardCells(Node& parent, const std::string& name, const std::vector<Reward>& rewards);
