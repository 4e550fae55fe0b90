// Fight strength, as the server computes it from a player's records.
#pragma once

#include "heroes/hero_bonuses.h"
#include "server/player.h"

class Server;
struct PlayerProfile;

// Returns a hero's attack in the fights of the stages. It includes temporary levels, which heroes lose when the player
// returns to the city.
double heroAttack(const ServerPlayer& player, const CardRecord& hero);
int64_t heroStrength(const ServerPlayer& player, const CardRecord& hero);

// ---- A hero's bonuses for certain partners (fates) and from the town's equipment
StatValues bonusStats(const ServerPlayer& player, const CardRecord& hero, const OwnedHeroes& owned);
StatValues simulatedBonuses(const PlayerProfile& one, const CardRecord& hero);
// The bonuses of a hero in the form that a fight expects. The hero may belong to any player.
Value bonusValue(Server& server, const PlayerProfile& one, const CardRecord& hero);

// Returns the strength of a line-up's six heroes.
int64_t armyStrength(const ServerPlayer& player, const ArmyRecord& army);
constexpr int64_t ENSIGN_UUID = 1002;  // the dragon soul's id among a player's heroes
// Returns the player's dragon soul, a figure that supports the heroes in fights. Null while a new player is being made.
const CardRecord* ensignOf(const ServerPlayer& player);
