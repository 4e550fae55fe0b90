// Fits windows and scenes to their lists, so that short lists leave no empty space.
#pragma once

#include "engine/widgets.h"

// Makes a <window> lower by the space that the rows of its list leave free. What stands above the list moves down. An
// empty list keeps its height, because the sentence that says why it is empty stands there.
void fitWindowToRows(Node& window, TableView& list);

// Fits a window with several tabs to the tab that is shown. The tabs hold lists, all at the same position, or pages. A
// list gets at least a good half of the height `tallest`. The upper edge and the tabs keep their place.
void fitToTab(Node& window, const Node& shown, double tallest);

// Shows a picture behind a list that fills a whole page, but only while the rows leave enough of the picture visible.
void showBehind(Node& scene, const TableView& list);

// Places the visible children one below the other, downwards from the node's origin. Returns their total height.
double closeUp(Node& lines);
// Places the children of a window's member `lines` one below the other, and gives the window the height that they need.
void fitLines(Node& window);
// Changes the height of a table that hangs from the upper edge of a window, and the window's height with it.
void fitTable(Node& window, TableView& table, double height);
