// The button that calls the dragon soul into a fight.
#pragma once

#include "battle/rules/world.h"
#include "engine/layout.h"

// Each frame, for a layout "SMGui01.ensign": its ring fills while he recovers; then a glow takes its place.
void refreshEnsignButton(Layout& button, const GameScene& world);
