// Unions in the forms that the client gets.
#pragma once

#include "server/unions.h"

struct RankedUnion {
    KeptUnion kept;
    int64_t strength = 0;  // the strength of all members of the union together
};
// Returns all unions, brought up to the present, the strongest first.
std::vector<RankedUnion> unionRanking(Server& server);
// Returns the ranking's rows from place `first` to place `last`, by place.
Value unionRankRows(Server& server, const std::vector<RankedUnion>& ranking, int64_t first, int64_t last);

// Returns what every player can see of a union.
Value foundUnionValue(Server& server, const KeptUnion& kept);
// Returns what members can see of their own union.
Value ownUnionValue(Server& server, const KeptUnion& kept, const std::vector<RankedUnion>& ranking);
