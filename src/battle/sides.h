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

// Fights a stage of the run to its end, unseen, for whoever marches without a screen.
struct StageFight {
    bool won = false;
    double seconds = 0;
    int kills = 0;
};
// Whether the heroes on duty would beat a guard boss as they are now.
bool wouldBeatGuardBoss(int64_t boss);
StageFight fightStage(int stage, const std::vector<CardEntry>& heroes, const CardRecord* ensign);
