// How the guide's steps come to be such as the player can do.
#pragma once

class ServerPlayer;

// A step that he can't do any more lies behind him, and what the current one promises is there.
void settleStep(ServerPlayer& player);

// In the hero shop: the two recruits stand on offer and are free, whatever it has sold before. At the second one is
// enough.
void offerRecruits(ServerPlayer& player);
