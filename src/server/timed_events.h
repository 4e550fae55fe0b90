// Timed events that every player has, their ends, and counts that refill by themselves.
#pragma once

#include "server/player.h"

// Seasons run from Monday 05:00 to Monday 05:00.
int64_t endOfSeason(int64_t time);
// Periods of eight game days follow each other from the day on which the world began.
int64_t startOfPeriod(int64_t worldBegan, int64_t time);
constexpr int64_t PERIOD_SECONDS = 8 * 86400;

// For daily changes: how many game days have begun since the player's last one, from 1 to `most`.
int64_t daysAway(const ServerPlayer& player, int64_t most);

// Adds those that are missing or over.
void completeEvents(ServerPlayer& player, int64_t worldBegan);

// Brings a count up to date that grows by one in `seconds`, up to `top`. Called before every use.
void refill(int64_t& count, int64_t& mark, int64_t seconds, int64_t top);
void refillSkillPoints(BasicRecord& basic);
// On top of what has grown until now, also above the cap.
void addStamina(BasicRecord& basic, int64_t amount);
void raiseRoleLevel(BasicRecord& basic, int64_t level);  // to at least that, with the stamina that each level brings
void growByExperience(BasicRecord& basic);               // as far as his experience carries him
// Tries that refill: 10201, 11002, 12002 and 12005. Null where the event isn't there.
CooldownRecord* refilledEvent(ServerPlayer& player, int64_t id);

void loadTimedEvents();
