// The rules of the obstacles, by file. The chain calls the `process…` functions in its order.
#pragma once

#include "puzzle/rules/cells.h"
#include "puzzle/rules/chain.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

// Functions defined in groundhogs.cpp
Next processElementTurbo(pCombat& combat);
Next processElementTurboPutIn(pCombat& combat);

// Functions defined in monsters.cpp
Next processJumperMonsters(pCombat& combat);
Next processSwallowMonsters(pCombat& combat);

// Functions defined in snowmen.cpp
Next processElementSnowMan(pCombat& combat);

// Functions defined in doors.cpp
void initColorDoors(pCombat& combat);
std::optional<Cell> enterColorDoor(pCombat& combat, int colour);  // the door that takes a piece of this colour
Next processColorDoor(pCombat& combat);
void InitFlipDoorState(pCombat& combat);
Next processFlipDoor(pCombat& combat);
Cells locksOf(const BoardState& board, Cell door);
void breakLock(pCombat& combat, Cell cell);  // opens a locked door after a hit on the door or one of its locks
Next processLockedDoor(pCombat& combat);

// Functions defined in storms.cpp
Next randomStorm(pCombat& combat);
Next processIceStorm(pCombat& combat);
Next processDisguise(pCombat& combat);

// Functions defined in countdowns.cpp
Next processBallStepInfo(pCombat& combat);
Next processBombBarrierInfo(pCombat& combat);

// Functions defined in poison.cpp
Next processPoisonFrog(pCombat& combat);

// Functions defined in flowers.cpp
Next processShell(pCombat& combat);
Next processShell2(pCombat& combat);

// Functions defined in cages.cpp
Next processReScure(pCombat& combat);

// Functions defined in climbers.cpp
Next processElementUFO(pCombat& combat);
Next processRabbit(pCombat& combat);
Next processRandomPutIn(pCombat& combat);

// Functions defined in road.cpp
void initRoadMonster(pCombat& combat);
void checkRewardCoins(pCombat& combat);  // call this after the score has risen
Next processRoadMonster(pCombat& combat);
void ReliveOnce(pCombat& combat);

// Functions defined in wind_bags.cpp
Next processWindBag(pCombat& combat);

// Functions defined in clouds.cpp
Cells currValidRect(const Level& level, const BoardState& board);  // where eliminations hurt the cloud monster
// Hurts the cloud monster; false if eliminations in this cell don't.
bool decreaseSWMBlood(pCombat& combat, Cell cell, EliminationKind kind);
Next proccessClounds(pCombat& combat);

}  // namespace puzzle
