// No list leaves a blank: a window is as high as its rows, and a grid is filled up with vacant cells.
#pragma once

#include "engine/widgets.h"

// Takes from a <window> what the rows of its list leave free; what stands above the list comes down. An empty list
// keeps its room, for the words that say why it is empty.
void fitWindowToRows(Node& window, TableView& list);

// Places the visible children one below the other, downwards from the node's origin. Gives their height.
double closeUp(Node& lines);
// The same for the member `lines` that hangs from the upper edge of a window, which takes the height that they need.
void fitLines(Node& window);
// Gives a table that hangs from the upper edge of a window another height, and the window with it.
void fitTable(Node& window, TableView& table, double height);

// The cells of a grid for so many things: whole rows, and at least `leastRows`. An empty grid has none.
constexpr size_t cellsFor(size_t things, size_t columns, size_t leastRows) {
    return things ? std::max((things + columns - 1) / columns, leastRows) * columns : 0;
}
