// Tooltips: holding a finger on an item, hero, skill or currency shows what it is. The tooltip disappears when the
// finger is lifted.
#pragma once

#include "engine/widgets.h"
#include "runtime/reward_table.h"

struct TipData {
    // The kind of thing that `ID` names: "Goods", "Card", "Skill", "Equipment", a currency ("Money", "Gold", "pvpCoin"
    // …), or "Buff". "special" shows nothing and calls `cb` 30 times a second.
    std::string mode = "Goods";
    int64_t ID = 520005;
    std::function<void()> cb;
};

// Adds a tooltip to a button. Calling it again replaces the tooltip.
void checkMenuItemSelectedTableAddMenuItem(const std::shared_ptr<Button>& button, TipData data);
// Add a tooltip for the thing with that id, or for a reward.
void addTip(const std::shared_ptr<Button>& button, int64_t id);
void addTip(const std::shared_ptr<Button>& button, const Reward& reward);

void gui0109Init(const std::shared_ptr<Button>& button, const TipData& data);
void Gui0109Close();
