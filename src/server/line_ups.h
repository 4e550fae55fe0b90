// Decides which of the player's heroes march, that is, fight in the main line-up. Three records must agree on this: the
// hero's flag `isWork`, the main line-up, and the `ItemGroupRecord`s, which name the wearers of the equipment.
#pragma once

#include "server/player.h"

// Returns the player's heroes, without the dragon soul.
std::vector<const CardRecord*> heroesOf(const ServerPlayer& player);
int64_t marchingHeroes(const ServerPlayer& player);
// True if a new hero can march: there is a free place, and the same hero with more or fewer stars doesn't march
// already.
bool canMarch(const ServerPlayer& player, int64_t dataId);

void joinMarch(ServerPlayer& player, CardRecord& hero);
void leaveMarch(ServerPlayer& player, CardRecord& hero);

// Adds a hero to a line-up's first six slots, before the first hero who fights further back.
void insertHero(const ServerPlayer& player, ArmyRecord& army, int64_t hero);
// Removes a hero from a line-up and closes the gap.
void removeHero(ArmyRecord& army, int64_t hero);

// Brings the strengths of all line-ups up to date after an operation that has touched heroes or their equipment.
void renewStrengths(ServerPlayer& player);
