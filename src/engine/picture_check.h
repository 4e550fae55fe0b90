// Finds what a player would find hard to read or to reach in a picture of the screen. It draws nothing, so tests that
// have no screen ask it too.
#pragma once

#include "engine/node.h"

// One line for each flaw, with its layout and member:
// - text that leaves its panel or the screen, is smaller than 7.5 points, or overlaps other text of its window;
// - text that stands out less than 4.5 to 1 from its outline or plain ground, or 3 to 1 where it is greyed or faded;
// - a stand-in for a picture; a button outside the screen;
// - across a whole screen, a plain area higher than an eighth of it.
// What moves or is `fleeting` is left alone, and so are fights and maps that zoom. The contents of a list may lie
// beyond any edge, and are compared only with each other.
std::vector<std::string> pictureFlaws();
// Of one layout, wherever it stands. Only one as large as the screen has edges.
std::vector<std::string> pictureFlaws(const Node& layout);

// As the web's accessibility rules count it: from 1 for equal colours to 21 for black on white.
double contrast(Colour a, Colour b);
