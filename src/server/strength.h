// Fight strength as the server reckons it, from a player's records.
#pragma once

#include "heroes/hero_bonuses.h"
#include "server/player.h"

class Server;
struct PlayerProfile;

// His attack in the stage run, temporary levels included.
double heroAttack(const ServerPlayer& player, const CardRecord& hero);
int64_t heroStrength(const ServerPlayer& player, const CardRecord& hero);

// ---- Fates and forged pieces
StatValues bonusStats(const ServerPlayer& player, const CardRecord& hero, const OwnedHeroes& owned);
StatValues simulatedBonuses(const PlayerProfile& one, const CardRecord& hero);
// Of anybody's hero, as they travel into a fight.
Value bonusValue(Server& server, const PlayerProfile& one, const CardRecord& hero);

// The six heroes of a line-up.
int64_t armyStrength(const ServerPlayer& player, const ArmyRecord& army);
// His dragon soul; null while a new player is being made.
const CardRecord* ensignOf(const ServerPlayer& player);
