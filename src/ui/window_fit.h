// A window is as high as its list.
#pragma once

#include "engine/widgets.h"

// Takes from a <window> what the rows of its list leave free; what stands above the list comes down. An empty list
// keeps its room, for the words that say why it is empty.
void fitWindowToRows(Node& window, TableView& list);
