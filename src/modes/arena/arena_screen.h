// The arena by score: the player and his opponent face to face, before their duel.
#pragma once

#include "heroes/hero_layer.h"
#include "host/value.h"
#include "runtime/slot.h"

class Label;

// `opponent` is what the server has said about him.
void showJJCView(const Value& opponent);

// The hub asks for it each time it shows its arena tab.
struct ArenaStanding {
    int64_t rank = 0, count = 0;  // among so many; 0 before his first fight
};
inline Declared<ArenaStanding> ownArenaRank;

// Grades are 1, the best, to 4.
std::string arenaGradeName(int64_t grade);
std::string arenaGradeSeal(int64_t grade);
void refreshArenaEnterCount(Label& tries, Label& clock);  // "(4/5)" and "29:59"

// ---- For the guide
GuideAnchor getArenaFightMenuPoint();

// While the guide teaches the arena, five pages explain it. Page 6 ends them. A function that is left out stays as it
// was; at first the two buttons call these slots, and without them simply turn the page or end.
void showJJCViewRookie(int page, std::function<void()> next = {}, std::function<void()> quit = {});
inline Slot<> JJCRookieCallback, JJCRookieQuitCallback;
