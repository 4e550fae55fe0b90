// How the bag and the equipment screens show goods and pieces, and fit their windows to what they list.
#pragma once

#include "engine/widgets.h"

void showGoods(Plate& plate, int64_t goods, const std::string& count = "");
// A piece of the player's, with the level of its slot if that is above 0.
void showPiece(Plate& plate, int64_t piece, int64_t level = 0);
// In the colour of a quality, dark enough for paper.
void writeInQuality(Label& label, const std::string& text, int quality);

// Places the visible children one below the other, downwards from the node's origin. Gives their height.
double closeUp(Node& lines);
// The same for the member `lines` that hangs from the upper edge of a window, which takes the height that they need.
void fitLines(Node& window);
// Gives a table that hangs from the upper edge of a window another height, and the window with it.
void fitTable(Node& window, TableView& table, double height);

// Brings a list up to date without moving what a finger may be about to tap: newcomers stand at its end.
void updateInPlace(std::vector<int64_t>& shown, const std::vector<int64_t>& now);
