// Creates the fighters of both sides for each kind of fight.
#pragma once

#include "battle/rules/world.h"

struct CardRecord;

struct Sides {
    SideEntries friends, enemies;
};

// Returns both sides, taken from the player's records, the static tables and the fight's `combatData`. Also sets other
// values that the kind of fight determines: the stage's mission, the boss, and the seed.
Sides resetCombatData(GameScene& world);

// Creates a fighter from a hero's record.
CardEntry entryOf(const CardRecord& record, const StatValues& equipment = {});

// Returns the heroes of a line-up by slot. If the player has never set that line-up, the main one is used. For 0,
// returns all heroes who aren't resting.
std::vector<const CardRecord*> fightingHeroes(int64_t army);
int64_t lineUpOf(const GameScene& world);  // the line-up that the player uses in this fight

// The heroes of a line-up in the form that an arena result contains, with their equipment. For 0, all heroes who aren't
// resting. A replay needs nothing else about the challenger.
Value challengersHeroes(int64_t army = 0);

// Fights a recorded fight between two players again, and returns whether the challenger wins. A replay on the screen
// ends the same. `record` has the form in which `server/ladder.h` keeps such fights.
bool challengerWins(const Value& record);
// True if the player's heroes who aren't resting would beat a guard boss as they are now.
bool wouldBeatGuardBoss(int64_t boss);
// Returns the last stage that a line-up can clear, at most `limit`. Used for fights that no screen shows. The line-up
// is known to clear `stage`.
int marchesTo(int stage, int limit, const std::vector<CardEntry>& heroes, const CardRecord* ensign);
