// The animation of the dragon, which defeats a dungeon's enemy at once. Until the dragon has struck, the dungeon's
// countdown continues.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// Plays the animation. `answer` is the server's answer to "cutTime2", and `target` a point of the town. The town can't
// be touched during the animation.
void gui01_playDungeonDragonSkill(Node& town, Vec2 target, const Value& answer);
