// Finds texts and buttons on the screen that would be hard to read or to reach. Draws nothing, so tests without a
// screen can use it, too.
#pragma once

#include "engine/node.h"

// Returns one line for each flaw of the current screen, with the layout and the node:
// - text that leaves its panel or the screen, is smaller than 7.5 points, or overlaps other text of its window;
// - text with a contrast below 4.5 to 1 against its outline or plain background, or below 3 to 1 if it is greyed or
// faded;
// - a stand-in for a missing picture; a button outside the screen;
// - an empty area as wide as the screen and higher than an eighth of it.
// Skips moving and `fleeting` nodes, fights, and maps that zoom. Nodes in a list may lie beyond any edge, and are
// compared only with each other.
std::vector<std::string> pictureFlaws();
// Returns the flaws of one layout, wherever it is placed. Edges are checked only if the layout is as large as the
// screen.
std::vector<std::string> pictureFlaws(const Node& layout);

// The contrast of two colours as web accessibility rules define it, from 1 for equal colours to 21 for black on white.
double contrast(Colour a, Colour b);
