// The keys of campaign stages: 1000 (normal) or 2000 (elite) plus the number of the stage, counted through all
// chapters.
#pragma once

#include "modes/campaign/map_record.h"

using ReachedStages = std::map<int64_t, MapRecord>;

// Returns the key of the furthest open stage; `mode` is 1 for normal or 2 for elite. That is the last stage reached, or
// the next one if it was won. The main screen's stages, guard bosses and returns to the city don't change it.
inline int64_t frontierOf(const ReachedStages& stages, int64_t mode) {
    const auto behind = stages.lower_bound((mode + 1) * 1000);
    if (behind == stages.begin() || std::prev(behind)->first <= mode * 1000) return mode * 1000 + 1;
    auto& [key, last] = *std::prev(behind);
    return key + (last.honorPve > 0);
}
// The furthest open stages of the client's player.
int64_t normalFrontier();
int64_t eliteFrontier();

// The normal (type 1) or elite (type 2) stages of the campaign, in the order of their keys.
std::vector<int64_t> missionsOf(int64_t type);
// Returns the campaign stage with this key, or the last stage for higher keys.
int64_t getDataIDWithKey(int64_t key);
inline int64_t frontierMission() { return getDataIDWithKey(normalFrontier()); }
// The reason why the client's player can't fight in a stage; empty if it is open.
std::string whyStageIsShut(int64_t mission);
