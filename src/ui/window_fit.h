// No list leaves a blank: a window is as high as its rows.
#pragma once

#include "engine/widgets.h"

// Takes from a <window> what the rows of its list leave free; what stands above the list comes down. An empty list
// keeps its room, for the words that say why it is empty.
void fitWindowToRows(Node& window, TableView& list);

// For a window whose tabs show lists, all in one place, and pages: it gets the height of what is shown, a list no less
// than a good half of the tallest. The upper edge and the tabs keep their place.
void fitToTab(Node& window, const Node& shown, double tallest);

// A scene behind a list on a whole page. It goes once the rows would leave only shreds of it.
void showBehind(Node& scene, const TableView& list);

// Places the visible children one below the other, downwards from the node's origin. Gives their height.
double closeUp(Node& lines);
// The same for the member `lines` that hangs from the upper edge of a window, which takes the height that they need.
void fitLines(Node& window);
// Gives a table that hangs from the upper edge of a window another height, and the window with it.
void fitTable(Node& window, TableView& table, double height);
