// The window with lists of the town's arena, tower and trials: rankings, records, rewards, rules.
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
// Opens a panel. `rankType` is the type of the arena or of the tower, or the id of a trial. Rankings and records open
// when the server has answered.
void gui44Init(OlderArenaPanel panel, int64_t rankType = rankType_pvp);

bool scoreRewardIsDue();
bool segmentRewardIsDue();

// The heroes of an entry in the ranking.
std::vector<HeroFace> heroesOfEntry(const Value& entry);
// Fills the members `avatar` and `name` from a row that begins with id, name and portrait.
void showRankedPlayer(Node& node, const Value& row);
