// How the bag and the equipment screens show goods and pieces, and keep the order of their lists.
#pragma once

#include "engine/widgets.h"

void showGoods(Plate& plate, int64_t goods, const std::string& count = "");
// A piece of the player's, with the level of its slot if that is above 0.
void showPiece(Plate& plate, int64_t piece, int64_t level = 0);
// In the colour of a quality, dark enough for paper.
void writeInQuality(Label& label, const std::string& text, int quality);

// Brings a list up to date without moving what a finger may be about to tap: newcomers stand at its end.
void updateInPlace(std::vector<int64_t>& shown, const std::vector<int64_t>& now);
