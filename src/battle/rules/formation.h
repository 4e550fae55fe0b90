// Where figures stand: rows of the line-up as points of the battlefield.
#pragma once

#include "engine/geometry.h"

// Where a figure is first seen. Camps always use row 6.
Vec2 GetCardInitPos(bool isBaseCamp, int posType, int group, int initrow);
// Its place in the formation, before the side's offset.
Vec2 GetPosTemp(int posType, int group, int initrow);

// Formations measured on a plan of their own, by a code of digits: how many stand in front, in the middle, at the back.
// Slot `index` of row 1 to 3, both from 1, as a point of the field. Unknown slots give the middle of the field.
Vec2 GetPosTemp2(const std::string& code, int row, int index, int group);
// Those that a designer has placed, in the plan's points; all others are computed.
using Formation = std::array<std::vector<Vec2>, 3>;
std::map<std::string, Formation> measuredFormations();
