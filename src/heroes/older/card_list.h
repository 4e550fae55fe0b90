// Lists of heroes' cards: few heroes get large ones.
#pragma once

#include "engine/widgets.h"

// Chooses the columns, so that so many cells of `size` fill the list without scrolling, or `aRow` of them where they
// are too many. Gives how much larger each is to be drawn.
double fitCards(TableView& list, int cells, int aRow, Size size);
