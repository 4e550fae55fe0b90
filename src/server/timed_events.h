// Timed events that every player has, such as daily counts and running timers. Also counts that refill with time, such
// as stamina.
#pragma once

#include "server/player.h"

// Returns the last second of the week-long season to which a time belongs, for example of an arena season. Seasons run
// from Monday 05:00 to Monday 05:00.
int64_t endOfSeason(int64_t time);
// Returns when the current period of the town's activities began, such as timed sign-ins. A period lasts eight game
// days. The first one began with the world.
int64_t startOfPeriod(int64_t worldBegan, int64_t time);
constexpr int64_t PERIOD_SECONDS = 8 * 86400;

// Returns how many game days have begun since the player's last daily changes, from 1 to `most`. Daily changes use this
// if they count once for each day that the player was away.
int64_t daysAway(const ServerPlayer& player, int64_t most);

// Adds the timed events that every player must have and that are missing or have ended.
void completeEvents(ServerPlayer& player, int64_t worldBegan);

// Updates a count that grows by one every `seconds`, up to `top`. Call this before every use of the count.
void refill(int64_t& count, int64_t& mark, int64_t seconds, int64_t top);
void refillSkillPoints(BasicRecord& basic);
// Adds stamina, even above the limit, after adding what has grown back until now.
void addStamina(BasicRecord& basic, int64_t amount);
// Raises the role level to at least `level`, with the stamina that each level brings.
void raiseRoleLevel(BasicRecord& basic, int64_t level);
void growByExperience(BasicRecord& basic);  // raises the role level as far as the player's experience allows
// Returns a timed event that counts the player's remaining attempts, after adding those that have come back with time.
// The events 10201, 11002, 12002 and 12005 do this. Returns null if the player doesn't have the event.
CooldownRecord* refilledEvent(ServerPlayer& player, int64_t id);

void loadTimedEvents();
