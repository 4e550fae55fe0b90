// Where figures stand: rows of the line-up as points of the battlefield.
#pragma once

#include "engine/geometry.h"

// Where a figure is first seen. Camps always use row 6.
Vec2 GetCardInitPos(bool isBaseCamp, int posType, int group, int initrow);
// Its place in the formation, before the side's offset.
Vec2 GetPosTemp(int posType, int group, int initrow);
