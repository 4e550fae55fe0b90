// Makes sure that the player can do the guide's current step.
#pragma once

class ServerPlayer;

// Returns a piece of equipment from the bag that fits into this slot and that no hero wears; 0 if there is none.
int64_t freePiece(const ServerPlayer& player, int slot);

// Skips guide steps that the player can't do any more, and gives the player what the current step needs.
void settleStep(ServerPlayer& player);

// Makes the hero shop offer the two free heroes whom the guide tells the player to recruit, whatever the shop has sold
// before. At the guide's step for the second hero, an offer that the player has already taken stays sold.
void offerRecruits(ServerPlayer& player);
int64_t freeRecruitsTaken(const ServerPlayer& player);  // how many of the two free heroes the player has recruited
