// The rules of the obstacles, by file. The chain calls the `process…` functions in its order.
#pragma once

#include "puzzle/rules/cells.h"
#include "puzzle/rules/chain.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

// groundhogs.cpp
Next processElementTurbo(pCombat& combat);
Next processElementTurboPutIn(pCombat& combat);

// monsters.cpp
Next processJumperMonsters(pCombat& combat);
Next processSwallowMonsters(pCombat& combat);

// snowmen.cpp
Next processElementSnowMan(pCombat& combat);

// doors.cpp
void initColorDoors(pCombat& combat);
std::optional<Cell> enterColorDoor(pCombat& combat, int colour);  // the door that takes a piece of this colour
Next processColorDoor(pCombat& combat);
void InitFlipDoorState(pCombat& combat);
Next processFlipDoor(pCombat& combat);
Cells locksOf(const BoardState& board, Cell door);
void breakLock(pCombat& combat, Cell cell);  // opens a locked door after a hit on the door or one of its locks
Next processLockedDoor(pCombat& combat);

// storms.cpp
Next randomStorm(pCombat& combat);
Next processIceStorm(pCombat& combat);
Next processDisguise(pCombat& combat);

// countdowns.cpp
Next processBallStepInfo(pCombat& combat);
Next processBombBarrierInfo(pCombat& combat);

// poison.cpp
Next processPoisonFrog(pCombat& combat);

// flowers.cpp
Next processShell(pCombat& combat);
Next processShell2(pCombat& combat);

// cages.cpp
Next processReScure(pCombat& combat);

// climbers.cpp
Next processElementUFO(pCombat& combat);
Next processRabbit(pCombat& combat);
Next processRandomPutIn(pCombat& combat);

// road.cpp
void initRoadMonster(pCombat& combat);
void checkRewardCoins(pCombat& combat);  // call this after the score has risen
Next processRoadMonster(pCombat& combat);
void ReliveOnce(pCombat& combat);

// wind_bags.cpp
Next processWindBag(pCombat& combat);

// clouds.cpp
Cells currValidRect(const Level& level, const BoardState& board);  // where eliminations hurt the cloud monster
// Hurts the cloud monster; false if eliminations in this cell don't.
bool decreaseSWMBlood(pCombat& combat, Cell cell, EliminationKind kind);
Next proccessClounds(pCombat& combat);

}  // namespace puzzle
