// The arena's screen before a fight: the player on one side, the opponent on the other.
#pragma once

#include "heroes/hero_layer.h"
#include "host/value.h"
#include "modes/arena/grades.h"
#include "runtime/slot.h"

class Label;

// Opens the screen. `opponent` is the server's data about the opponent.
void showJJCView(const Value& opponent);

// The player's rank in the arena. The challenge hub requests it each time it shows the arena's tab.
struct ArenaStanding {
    int64_t rank = 0, count = 0;  // the player's rank, and the number of players; 0 before the first fight
};
inline Declared<ArenaStanding> ownArenaRank;

std::string arenaGradeSeal(int64_t grade);  // returns the picture of a grade
// Shows the remaining tries, such as "(4/5)", and the time to the next one, such as "29:59".
void refreshArenaEnterCount(Label& tries, Label& clock);

// ---- Functions for the guide
std::shared_ptr<Button> getArenaFightMenuPoint();

// Shows page 1 to 5 of the arena's help; page 6 ends the help. `next` and `quit` become the actions of the help's two
// buttons; an empty one changes nothing. At first the buttons call `JJCRookieCallback` and `JJCRookieQuitCallback`. If
// these slots are empty, the buttons turn the page and end the help.
void showJJCViewRookie(int page, std::function<void()> next = {}, std::function<void()> quit = {});
inline Slot<> JJCRookieCallback, JJCRookieQuitCallback;
