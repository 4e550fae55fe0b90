// The rules of the obstacles, by file. The chain calls the `process…` functions in its order.
#pragma once

#include "puzzle/rules/cells.h"
#include "puzzle/rules/chain.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

// Groundhogs (groundhogs.cpp)
Next processElementTurbo(pCombat& combat);
Next processElementTurboPutIn(pCombat& combat);

// Jumpers and swallow monsters (monsters.cpp)
Next processJumperMonsters(pCombat& combat);
Next processSwallowMonsters(pCombat& combat);

// Snowmen (snowmen.cpp)
Next processElementSnowMan(pCombat& combat);

// Colour doors, flip doors and locked doors (doors.cpp)
void initColorDoors(pCombat& combat);
std::optional<Cell> enterColorDoor(pCombat& combat, int colour);  // the door that takes a piece of this colour
Next processColorDoor(pCombat& combat);
void InitFlipDoorState(pCombat& combat);
Next processFlipDoor(pCombat& combat);
Cells locksOf(const BoardState& board, Cell door);
void breakLock(pCombat& combat, Cell cell);  // opens a locked door after a hit on the door or one of its locks
Next processLockedDoor(pCombat& combat);

// Storms, ice storms and disguises (storms.cpp)
Next randomStorm(pCombat& combat);
Next processIceStorm(pCombat& combat);
Next processDisguise(pCombat& combat);

// Step balls and bombs, which count the moves (countdowns.cpp)
Next processBallStepInfo(pCombat& combat);
Next processBombBarrierInfo(pCombat& combat);

// Poison and frogs (poison.cpp)
Next processPoisonFrog(pCombat& combat);

// Shells and man-eating flowers (flowers.cpp)
Next processShell(pCombat& combat);
Next processShell2(pCombat& combat);

// Cages (cages.cpp)
Next processReScure(pCombat& combat);

// UFOs and rabbits (climbers.cpp)
Next processElementUFO(pCombat& combat);
Next processRabbit(pCombat& combat);
Next processRandomPutIn(pCombat& combat);

// The road and its monsters (road.cpp)
void initRoadMonster(pCombat& combat);
// Lets the player earn the road's reward coins; call this after the score has risen.
void checkRewardCoins(pCombat& combat);
Next processRoadMonster(pCombat& combat);
void ReliveOnce(pCombat& combat);

// Wind bags (wind_bags.cpp)
Next processWindBag(pCombat& combat);

// The cloud board and its monsters (clouds.cpp)
// The cells in which eliminations hurt the cloud monster.
Cells currValidRect(const Level& level, const BoardState& board);
// Hurts the cloud monster; false if eliminations in this cell don't.
bool decreaseSWMBlood(pCombat& combat, Cell cell, EliminationKind kind);
Next proccessClounds(pCombat& combat);

}  // namespace puzzle
