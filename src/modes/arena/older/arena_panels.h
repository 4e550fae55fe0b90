// The window with the lists of the older arena, tower and trials: rankings, records, rewards, rules.
#pragma once

#include "modes/arena/rankings.h"
#include "modes/older/mode_screen.h"

enum OlderArenaPanel {
    PANEL_DEFENCE = 1,
    PANEL_RANKING,
    PANEL_RECORDS,
    PANEL_SCORE,
    PANEL_RULES,
    PANEL_SEGMENTS,
    PANEL_TOWER_REWARDS
};
// `rankType` is that of the arena, that of the tower, or a trial's id. Rankings and records open with their answer.
void gui44Init(OlderArenaPanel panel, int64_t rankType = rankType_pvp);

bool scoreRewardIsDue();
bool segmentRewardIsDue();

// The line-up of an entry of the ladder.
std::vector<HeroFace> heroesOfEntry(const Value& entry);
// The members `avatar` and `name`, from any row that begins with id, name and face.
void showRankedPlayer(Node& node, const Value& row);
