// The player's progress in the match-3 mode, as its screens need it.
#pragma once

#include "puzzle/puzzle_player.h"
#include "puzzle/sign_in_rules.h"

namespace puzzle {

bool playsPuzzle();

int64_t GetMaxMap();
MapRecord levelRecord(int64_t wayPoint);  // the player's record of a level; empty if the level isn't open
int64_t getCurrStarsNumber();
bool starTierReached();  // true if the next star reward can be claimed

// Find a timed offer or activity of the player by its id. Return its record, or null if it isn't running, and the
// seconds that it has left, or 0.
const CooldownRecord* runningEvent(int64_t id);
int64_t eventSecondsLeft(int64_t id);

int64_t currentEnergy();
bool hasEndlessEnergy();

// The highest VIP pass that the player has: pass 0 comes with level 31, the passes 1 and 2 are bought.
std::optional<int> highestPass();
bool getIsVIP1();
bool getIsVIP2();  // true if the player has bought VIP pass 2; `highestPass` also counts a free trial
bool passRewardWaits();

bool isGiftBought(int64_t gift);
// True if the player has taken a first-purchase gift. The one-day offer also counts as taken once its day is over. That
// day begins with the first call of this function, or when VIP pass 2 is bought.
bool getIsGetFirstChargeGift(int64_t row);
void beginOneDayOffer();
std::optional<int64_t> oneDayOfferLeft();  // the seconds for which the one-day offer still runs
bool firstChargeDoubles();

SignInCycle signInCycle();  // the player's sign-ins as of today
bool isSignedToday();
// Today's mission. None on the player's first day, and once its reward is claimed.
std::optional<DailyMission> openDailyMission();

}  // namespace puzzle
