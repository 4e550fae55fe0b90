// Tells the server how a fight has ended, through the unit of its mode.
#pragma once

#include "battle/rules/world.h"
#include "net/replies.h"

// A world for one fight, which reports its end by itself. `GameScene_init` builds its sides.
std::shared_ptr<GameScene> singleFight(int combatType, CombatData data);

// The end of a single fight: music, then after a moment the report. The answer opens the mode's result.
void showResultLayer(GameScene& world, int losingSide);

// The arguments of the request that reports a fight; null for those that count for nothing.
Value reportOf(const GameScene& world, int64_t wayPoint, bool finish, int64_t releaseEnsignCount);

// What is reported is fixed now, whatever becomes of the world before the delay is over. A reconnect sends it again
// until it is answered.
void UploadBattleInfo(const GameScene& world, int64_t wayPoint, bool finish, int64_t releaseEnsignCount, double delay);

// Slots of the basic record's fights; those of the others stand with their units.
inline Slot<Value> ArenaUploadCallback, TowerUploadCallBack, countryWarUploadCallback;

// The end of a single fight as the player sees and hears it. Filled at the start by `battle/view/`.
inline std::function<void(bool won)> playEndOfFight = [](bool) {};
// Replays and friendly fights count for nothing: their result opens at once.
inline std::function<void(const GameScene& world, bool finish)> showUncounted = [](const GameScene&, bool) {};

inline Slot<> UploadRefused;  // the screen of the fight, if it still stands, leads out of it

// The answer to a report: the slot shows the result. A refused one still leads out of the fight.
Reply resultReply(const char* operation, Slot<Value>& slot);
// Its two halves, for units that read the answer themselves.
void reportAnswered();
void leaveRefusedFight();

void loadResultUpload();
