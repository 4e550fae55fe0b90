// Map keys of the chapter campaign: 1000 (normal) or 2000 (elite) plus a stage's number, counted through all chapters.
#pragma once

#include "modes/campaign/map_record.h"

using ReachedStages = std::map<int64_t, MapRecord>;

// The furthest open key of mode 1 (normal) or 2 (elite): the last stage reached, or the next if that one is won. The
// stage run, the guard bosses and a return to the city don't move it.
inline int64_t frontierOf(const ReachedStages& stages, int64_t mode) {
    const auto behind = stages.lower_bound((mode + 1) * 1000);
    if (behind == stages.begin() || std::prev(behind)->first <= mode * 1000) return mode * 1000 + 1;
    auto& [key, last] = *std::prev(behind);
    return key + (last.honorPve > 0);
}
// Those of the client's player.
int64_t normalFrontier();
int64_t eliteFrontier();

// The missions of type 1 (normal) or 2 (elite), in the order of their keys.
std::vector<int64_t> missionsOf(int64_t type);
// The mission of a key; past the last stage, that one.
int64_t getDataIDWithKey(int64_t key);
inline int64_t frontierMission() { return getDataIDWithKey(normalFrontier()); }
std::string whyStageIsShut(int64_t mission);  // to the client's player; empty for one that he may fight
