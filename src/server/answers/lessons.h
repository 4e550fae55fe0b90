// The server's side of the town's lessons. They end when the player begins the main screen's guide. Only one of their
// gifts remains after that: the player's role level still rises with the first stages.
#pragma once

#include "server/request.h"

void beginLessons(ServerPlayer& player);  // call this when the player has chosen a name in the town
void leaveLessons(ServerPlayer& player);  // call this when the player goes on with the main screen's guide
// Called after each successful operation. Notes in `RookieStepNew` how far the player has come in the town's lessons.
// Also gives them the goods and the money that the next lesson uses up.
void followLessons(Request& request);
// Returns the hero whom a lesson promises for a single draw from a chest. Returns 0 if the player already has this hero
// or takes no lessons.
int64_t lessonDraw(const ServerPlayer& player, int64_t draws);
// True if a player who takes the lessons already has this hero. They aren't given the hero again, because a lesson that
// points at a hero must find only one.
bool pupilHasHero(const ServerPlayer& player, int64_t dataId);
