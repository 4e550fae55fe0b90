// Fight strength as the server reckons it, from a player's records.
#pragma once

#include "server/player.h"

// His attack in the stage run, temporary levels included.
double heroAttack(const ServerPlayer& player, const CardRecord& hero);
int64_t heroStrength(const ServerPlayer& player, const CardRecord& hero);
// The six heroes of a line-up.
int64_t armyStrength(const ServerPlayer& player, const ArmyRecord& army);
// His dragon soul; null while a new player is being made.
const CardRecord* ensignOf(const ServerPlayer& player);
