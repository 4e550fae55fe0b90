// Where fighters stand: turns their row in the line-up into a position on the battlefield.
#pragma once

#include "engine/geometry.h"

// Returns the point at which a figure enters the field. Camps always use row 6.
Vec2 GetCardInitPos(bool isBaseCamp, int posType, int group, int initrow);
// Like `GetCardInitPos`, but with more space between the rows, and without a row for camps.
Vec2 GetPosTemp(int posType, int group, int initrow);

// A place in a formation whose `code` has three digits: how many figures stand in front, in the middle and at the back.
// `row` and `index` count from 1. An unknown place is the middle of the field.
Vec2 GetPosTemp2(const std::string& code, int row, int index, int group);
// The formations that a designer has placed in a layout, in that layout's coordinates. All other formations are
// computed.
using Formation = std::array<std::vector<Vec2>, 3>;
std::map<std::string, Formation> measuredFormations();
