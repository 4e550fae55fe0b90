// The dragon who ends a kill at once. Until he has struck, its row counts on as before.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// `answer` is that of "cutTime2". He strikes at `target`, a point of the town, which takes no touches meanwhile.
void gui01_playDungeonDragonSkill(Node& town, Vec2 target, const Value& answer);
