// Makes sure that the player can do the guide's current step.
#pragma once

class ServerPlayer;

// Skips guide steps that the player can't do any more, and gives the player what the current step needs.
void settleStep(ServerPlayer& player);

// Puts the guide's two free recruits on offer in the hero shop, whatever the shop has sold before. At the step of the
// second recruit, one remaining offer is enough.
void offerRecruits(ServerPlayer& player);
