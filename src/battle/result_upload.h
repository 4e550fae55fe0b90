// Sends the results of fights to the server. Each game mode has a request of its own for this.
#pragma once

#include "battle/rules/world.h"
#include "net/replies.h"

// Creates a single fight, which sends its result to the server at the end. `GameScene_init` adds the fighters of both
// sides.
std::shared_ptr<GameScene> singleFight(int combatType, CombatData data);

// Ends a single fight: plays the music and sends the report after a moment. The server's answer opens the mode's result
// screen.
void showResultLayer(GameScene& world, int losingSide);

// Returns the arguments of the request that reports a fight; null for fights that don't count.
Value reportOf(const GameScene& world, int64_t wayPoint, bool finish, int64_t releaseEnsignCount);

// Sends a fight's report after a delay. The report's values are computed now, because the fight may be deleted
// meanwhile. After a reconnection the report is sent again until the server has answered it.
void UploadBattleInfo(const GameScene& world, int64_t wayPoint, bool finish, int64_t releaseEnsignCount, double delay);

// Called with the server's answers to the results of fights in the arena, the tower and the country war. The other game
// modes have callbacks of their own.
inline Slot<Value> ArenaUploadCallback, TowerUploadCallBack, countryWarUploadCallback;

// Plays the music for the end of a single fight. The code in `battle/view/` sets this function at startup.
inline std::function<void(bool won)> playEndOfFight = [](bool) {};
// Shows the result of replays and friendly fights, which aren't reported.
inline std::function<void(const GameScene& world, bool finish)> showUncounted = [](const GameScene&, bool) {};

inline Slot<> UploadRefused;  // called when a report was refused, so that the fight's screen closes

// Creates the handler for the server's answer to a fight's report. The handler calls the slot, which shows the result.
// If the server has refused the report, the handler closes the fight's screen.
Reply resultReply(const char* operation, Slot<Value>& slot);
// Two functions for game modes that handle the server's answer to a fight's result themselves. `reportAnswered` stops
// sending the result again. `leaveRefusedFight` closes the fight's screen after the server has refused the result.
void reportAnswered();
void leaveRefusedFight();

void loadResultUpload();
