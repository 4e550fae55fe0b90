// Lets simulated players take part in unions, the game's guilds. They found the world's first thirty unions, apply to
// other unions and answer applications. As members they donate, roll dice, take red packets and chat.
#pragma once

#include "server/unions.h"

// Returns the unions with which a new world begins, by rising id.
std::vector<KeptUnion> simulatedUnions(uint64_t seed);

// Adds what simulated players have done in a union since it was last read. The caller has to store the union.
void bringUpToDate(Server& server, KeptUnion& kept);

// Seconds until the first simulated player applies to a new union, and until a simulated leader answers an application.
constexpr int64_t FIRST_APPLICANT_AFTER = 60, LEADER_ANSWERS_AFTER = 30;

// Lets simulated members write in their union's chat now and then while a real member is online.
void talkInUnions(Server& server);
