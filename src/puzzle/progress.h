// What the screens of the match-3 mode read off the player's records.
#pragma once

#include "puzzle/puzzle_player.h"
#include "puzzle/sign_in_rules.h"

namespace puzzle {

bool playsPuzzle();

int64_t GetMaxMap();
MapRecord levelRecord(int64_t wayPoint);  // an empty one for a level that isn't open
int64_t getCurrStarsNumber();
bool starTierReached();  // the next one that isn't claimed

// Null, and 0, for an event that isn't running.
const CooldownRecord* runningEvent(int64_t id);
int64_t eventSecondsLeft(int64_t id);

int64_t currentEnergy();
bool hasEndlessEnergy();

// The highest pass that the player holds: 0 comes with level 31, 1 and 2 are bought.
std::optional<int> highestPass();
bool getIsVIP1();
bool getIsVIP2();  // bought, not lent
bool passRewardWaits();

bool isGiftBought(int64_t gift);
// The offer of one day counts as taken when its day is over, which begins with the first question or the second pass.
bool getIsGetFirstChargeGift(int64_t row);
void beginOneDayOffer();
std::optional<int64_t> oneDayOfferLeft();  // seconds
bool firstChargeDoubles();

SignInCycle signInCycle();  // as it stands today
bool isSignedToday();
// None once its reward is taken, and on the player's first day.
std::optional<DailyMission> openDailyMission();

}  // namespace puzzle
