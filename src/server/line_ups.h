// Who marches: the heroes' own flag, the slots of the main army and the equipment columns always agree.
#pragma once

#include "server/player.h"

// Heroes but for the dragon soul.
std::vector<const CardRecord*> heroesOf(const ServerPlayer& player);
int64_t marchingHeroes(const ServerPlayer& player);
// A free place, and nobody there who is the same hero at another star.
bool canMarch(const ServerPlayer& player, int64_t dataId);

void joinMarch(ServerPlayer& player, CardRecord& hero);
void leaveMarch(ServerPlayer& player, CardRecord& hero);

// Into the first six slots, before the first hero who stands further back.
void insertHero(const ServerPlayer& player, ArmyRecord& army, int64_t hero);
// Closes the gap.
void removeHero(ArmyRecord& army, int64_t hero);

// Brings the strengths of all line-ups up to date after an operation that has touched heroes or their equipment.
void renewStrengths(ServerPlayer& player);
