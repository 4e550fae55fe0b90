// The button that calls the dragon soul into a fight.
#pragma once

#include "battle/rules/world.h"
#include "engine/layout.h"

// Called in each frame for a layout "SMGui01.ensign". Its ring fills while the dragon soul recovers, and after that the
// button glows.
void refreshEnsignButton(Layout& button, const GameScene& world);
