// What the equipment screens share: a column with its hero and slots, a piece's tip, and their wording.
#pragma once

#include "engine/widgets.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/item_mgr.h"

// Where the guide points, and what a tap there does.
struct EquipmentAnchor {
    Vec2 at;
    std::function<void()> tap;
};

const char* slotName(int slot);
std::string slotTitle(ColumnSlot at);  // 青铜剑［武器］
std::string fightText(int64_t piece, int64_t level);
// Rates in per cent.
std::string statText(std::string_view key, double value);
std::string rangeText(const RolledStat& stat);  // (100-300)
std::string bonusText(int64_t piece);           // the stat that its quality adds
std::string stoneText(int64_t goods);           // the experience of one

// A base stat of a piece at one level of its slot, and what it has more at another.
struct StatGrowth {
    std::string key, name;
    double value, more;
};
std::vector<StatGrowth> statGrowth(int64_t piece, int64_t from, int64_t to);

// Calls `show` for the members NAME1, NAME2 … that the list has an entry for, and hides the others.
template <class List, class Show>
void showLines(Node& parent, const std::string& name, const List& list, Show show) {
    for (size_t n = 1; auto line = parent.find(name + std::to_string(n)); ++n)
        if ((line->visible = n <= list.size())) show(*line, list[n - 1]);
}

// With the stones that wait to be spent on it.
int64_t shownLevel(ColumnSlot at);
// Its piece, or the silhouette of what it takes.
void showSlot(Plate& plate, ColumnSlot at);
void showColumnHero(Plate& plate, int64_t column);
// Fills a layout SMGui08.01, and lights the slots for which a better piece is `free`.
void showColumn(Node& node, int64_t column, const FreePieces& free, int chosenSlot = 0);
// Fills a layout SMGui08.04: the piece as it is in a slot of that level.
void showEquipeDetailTip(Node& tip, int64_t piece, int64_t level);
// A piece was put on or has grown: its plate springs, and sparks fly.
void celebrate(Node& plate);
