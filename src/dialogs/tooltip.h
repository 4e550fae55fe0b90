// Holding a finger on an item, hero, skill or currency shows what it is; the tip goes when the finger leaves.
#pragma once

#include "engine/widgets.h"
#include "runtime/reward_table.h"

struct TipData {
    // What `ID` is: "Goods", "Card", "Skill", "Equipment", a currency ("Money", "Gold", "pvpCoin" …), or "Buff".
    // "special" shows nothing but calls `cb` 30 times a second.
    std::string mode = "Goods";
    int64_t ID = 520005;
    std::function<void()> cb;
};

// Registering a button again replaces what it shows.
void checkMenuItemSelectedTableAddMenuItem(const std::shared_ptr<Button>& button, TipData data);
// The tip of whatever an id names, or of a reward.
void addTip(const std::shared_ptr<Button>& button, int64_t id);
void addTip(const std::shared_ptr<Button>& button, const Reward& reward);

void gui0109Init(const std::shared_ptr<Button>& button, const TipData& data);
void Gui0109Close();
