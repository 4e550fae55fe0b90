// Map keys of the chapter campaign: 1000 (normal) or 2000 (elite) plus a stage's number, counted through all chapters.
#pragma once

#include "profile/basic_record.h"

// The record counts for the stage run and its guard bosses. Screens of the campaign read it as these keys.
inline int64_t normalFrontier(const BasicRecord& player) {
    return player.MaxMap > 100000 ? std::min<int64_t>(player.MaxMap - 99000, 1999) : player.MaxMap;
}
inline int64_t eliteFrontier(const BasicRecord& player) { return std::max<int64_t>(player.MaxMap2, 2001); }

// The missions of type 1 (normal) or 2 (elite), in the order of their keys.
std::vector<int64_t> missionsOf(int64_t type);
// The mission of a key; past the last stage, that one.
int64_t getDataIDWithKey(int64_t key);
// Whether the role level is enough for a mission; if not, a toast says so unless it is `quiet`.
bool CheckCouldFightNextMap(int64_t mission, bool quiet = false);
