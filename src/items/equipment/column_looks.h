// Elements that the equipment screens have in common: columns with their hero and slots, the tooltip of a piece, and
// texts.
#pragma once

#include "engine/widgets.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/item_mgr.h"

// A button that the guide points at, and what a tap on it does.
struct EquipmentAnchor {
    std::shared_ptr<Button> button;
    std::function<void()> tap;
};

const char* slotName(int slot);
std::string slotTitle(ColumnSlot at);  // a piece and its slot, such as 青铜剑［武器］
std::string fightText(int64_t piece, int64_t level);
// Writes a stat's value; rates are in percent.
std::string statText(std::string_view key, double value);
std::string rangeText(const RolledStat& stat);  // the range of a stat's random values, such as "(100-300)"
std::string bonusText(int64_t piece);           // the stat that the piece gets from its quality
std::string stoneText(int64_t goods);           // the experience that one stone gives

// A base stat of a piece at one level of its slot, and how much is added at another level.
struct StatGrowth {
    std::string key, name;
    double value, more;
};
std::vector<StatGrowth> statGrowth(int64_t piece, int64_t from, int64_t to);

// Shows a list on the members NAME1, NAME2 … of `parent`, by calling `show` with each member and its entry. Hides the
// members that aren't needed.
template <class List, class Show>
void showLines(Node& parent, const std::string& name, const List& list, Show show) {
    for (size_t n = 1; auto line = parent.find(name + std::to_string(n)); ++n)
        if ((line->visible = n <= list.size())) show(*line, list[n - 1]);
}

// The level of a slot, including stones that aren't sent to the server yet.
int64_t shownLevel(ColumnSlot at);
// Shows the piece in a slot. An empty slot shows the outline of the kind of piece that it takes.
void showSlot(Plate& plate, ColumnSlot at);
void showColumnHero(Plate& plate, int64_t column);
// Shows an equipment column, with its hero and pieces, on a node of the layout SMGui08.01. Highlights the slots for
// which `free` has a better piece.
void showColumn(Node& node, int64_t column, const FreePieces& free, int chosenSlot = 0);
// Fills a layout SMGui08.04, which shows a piece with the stats that it has in a slot of that level.
void showEquipeDetailTip(Node& tip, int64_t piece, int64_t level);
// Plays the effect for a piece that was put on or improved.
void celebrate(Node& plate);
