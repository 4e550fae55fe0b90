// Decides which of the player's heroes march. A hero's flag `isWork`, the main line-up and the columns of equipment
// always agree.
#pragma once

#include "server/player.h"

// Returns the player's heroes, without the dragon soul.
std::vector<const CardRecord*> heroesOf(const ServerPlayer& player);
int64_t marchingHeroes(const ServerPlayer& player);
// True if there is a free place and the same hero doesn't march yet at another star.
bool canMarch(const ServerPlayer& player, int64_t dataId);

void joinMarch(ServerPlayer& player, CardRecord& hero);
void leaveMarch(ServerPlayer& player, CardRecord& hero);

// Adds a hero to a line-up's first six slots, before the first hero who fights further back.
void insertHero(const ServerPlayer& player, ArmyRecord& army, int64_t hero);
// Removes a hero from a line-up and closes the gap.
void removeHero(ArmyRecord& army, int64_t hero);

// Brings the strengths of all line-ups up to date after an operation that has touched heroes or their equipment.
void renewStrengths(ServerPlayer& player);
