// The forms in which unions travel to the client.
#pragma once

#include "server/unions.h"

struct RankedUnion {
    KeptUnion kept;
    int64_t strength = 0;  // of all members
};
// All unions as they are now: the highest level first, then the strongest.
std::vector<RankedUnion> unionRanking(Server& server);
// Place → row, for the places `first` to `last`.
Value unionRankRows(Server& server, const std::vector<RankedUnion>& ranking, int64_t first, int64_t last);

// What anybody may see of a union that he has looked up.
Value foundUnionValue(Server& server, const KeptUnion& kept);
// The same with what only its members see.
Value ownUnionValue(Server& server, const KeptUnion& kept, const std::vector<RankedUnion>& ranking);
