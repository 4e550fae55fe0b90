// The bag: the goods that the player holds, and their use.
#pragma once

void BagLayer_init();
