// Who fights on each side of a combat type.
#pragma once

#include "battle/rules/world.h"

struct CardRecord;

struct Sides {
    SideEntries friends, enemies;
};

// From the player's records, the static tables and the world's `combatData`. Sets what else the kind of fight fixes:
// the stage's mission, the boss, the seed.
Sides resetCombatData(GameScene& world);

// A hero as he stands in a player's records.
CardEntry entryOf(const CardRecord& record, const StatValues& equipment = {});

// The heroes of a line-up, by slot; one that the player has never set follows the main one. 0: the heroes on duty.
std::vector<const CardRecord*> fightingHeroes(int64_t army);
int64_t lineUpOf(const GameScene& world);  // the one that fights for the player there

// The heroes on duty as an arena result names them, each with what he wears: all that a replay needs of the challenger.
Value challengersHeroes(int64_t army = 0);

// Whether the heroes on duty would beat a guard boss as they are now.
bool wouldBeatGuardBoss(int64_t boss);
// The last stage of the run that a line-up gets past, at most `limit`, for whoever marches without a screen. It is
// known to get past `stage`.
int marchesTo(int stage, int limit, const std::vector<CardEntry>& heroes, const CardRecord* ensign);
