// Lists of heroes' cards, in which few heroes get large cards.
#pragma once

#include "engine/widgets.h"

// Chooses the number of columns so that all cells of `size` fit without scrolling. If there are too many, uses `aRow`
// columns. Returns the factor by which each cell is enlarged.
double fitCards(TableView& list, int cells, int aRow, Size size);
