// Shows goods and pieces in the bag and on the equipment screens, and updates their lists.
#pragma once

#include "engine/widgets.h"

void showGoods(Plate& plate, int64_t goods, const std::string& count = "");
// Shows a piece of the player's, with the level of its slot if that is above 0.
void showPiece(Plate& plate, int64_t piece, int64_t level = 0);
// Writes a text in the colour of a quality, dark enough for paper.
void writeInQuality(Label& label, const std::string& text, int quality);

// Updates a list without moving entries that the player may be about to tap. New entries are added at the end.
void updateInPlace(std::vector<int64_t>& shown, const std::vector<int64_t>& now);
