// What simulated players do in unions: they found thirty, apply, answer, donate, roll, take packets and talk.
#pragma once

#include "server/unions.h"

// Those that a new world begins with, by rising id.
std::vector<KeptUnion> simulatedUnions(uint64_t seed);

// Makes up for all that has happened since the union was last looked at. The caller stores it.
void bringUpToDate(Server& server, KeptUnion& kept);

constexpr int64_t FIRST_APPLICANT_AFTER = 60, LEADER_ANSWERS_AFTER = 30;  // seconds

// Now and then a simulated member says something to those who play.
void talkInUnions(Server& server);
