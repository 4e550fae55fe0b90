// The dragon soul's screen with its levels, grades and skills.
#pragma once

#include "engine/widgets.h"

// Opens the screen, unless it is already open. If `awakes` is set, the dragon's first appearance is shown over it, and
// `seen` is called when the player has closed that.
void SoulLayer_init(bool awakes = false, std::function<void()> seen = {});
// Opens the town's version of the dragon soul's screen. Tab 1 has the levels, tab 2 the grades.
void gui50Init(int tab = 1);
void closeSoulLayer();

// The buttons that the guide points at; null while the screen is closed.
std::shared_ptr<Button> getSoulLevelUpMenuPoint();
std::shared_ptr<Button> getSoulAdvanceMenuPoint();

void loadSoulLayer();
