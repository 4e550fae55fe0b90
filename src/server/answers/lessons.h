// The server's side of the older lessons. For a player whose live guide has begun, all that remains of them is the role
// level that comes with the early stages.
#pragma once

#include "server/request.h"

void beginLessons(ServerPlayer& player);  // he has named himself in the town
void leaveLessons(ServerPlayer& player);  // for the live guide
// Called after each successful operation: raises `RookieStepNew`, and sees to it that the lesson of the furthest stage
// finds what it spends.
void followLessons(Request& request);
// The hero whom a single draw gives while the player lacks him; else 0.
int64_t lessonDraw(const ServerPlayer& player, int64_t draws);
// A lesson that names a hero must find only one of him, so a pupil is not presented with one whom he has.
bool pupilHasHero(const ServerPlayer& player, int64_t dataId);
