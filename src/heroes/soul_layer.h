// The dragon soul's screen: its levels, grades and skills.
#pragma once

#include "engine/node.h"

// Nothing happens while it is open. With `awakes` the dragon first appears over it, and `seen` is called when the
// player has dismissed him.
void SoulLayer_init(bool awakes = false, std::function<void()> seen = {});
// The older full screen; 1 shows his levels, 2 his grades.
void gui50Init(int tab = 1);
void closeSoulLayer();

// What the guide points at.
Vec2 getSoulLevelUpMenuPoint();
Vec2 getSoulAdvanceMenuPoint();

void loadSoulLayer();
