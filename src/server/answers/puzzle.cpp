// A match-3 player's first records, and what the mode's other files share.
#include "server/answers/puzzle.h"

#include "runtime/client_version.h"
#include "server/answers/friends.h"
#include "server/player_profile.h"
#include "server/server.h"

namespace puzzle {

void RoadNotes::registerKeys(Keys<RoadNotes>& keys) { keys.registerKey("roadWeeks", &RoadNotes::weeks); }
void ChampionNotes::registerKeys(Keys<ChampionNotes>& keys) { keys.registerKey("champion", &ChampionNotes::last); }

int64_t& puzzleValue(ServerPlayer& player, PuzzleValue which) {
    return player.event(COOL_PUZZLE_VALUES, COOLDOWN_INFI).Flag[which];
}

bool isVIP2(ServerPlayer& player) { return player.event(COOL_EVENT_BUY_VIP2) || player.event(COOL_EVENT_FREE_VIP2); }

MapRecord& levelOf(ServerPlayer& player, int64_t wayPoint) {
    return player.maps.has(wayPoint) ? player.maps[wayPoint] : player.maps.add({wayPoint});
}

void makePuzzlePlayer(Server& server, ServerPlayer& player) {
    BasicRecord& basic = *player.basic;
    basic.PlayerFlag |= PF_Puzzle;
    basic.MaxMap = MIN_MAPID;
    basic.HistoryMaxMap = 0;
    basic.MaxMap2 = 2001;
    basic.Stamina = basic.MaxStamina = 30;
    basic.RookieStep = 0;
    basic.Version = GetClientVersion().packed / 1000000;
    // The first friends are simulated players, who have reached the levels 3, 16, 42, 90 and 145.
    for (int place : {4, 26, 69, 149, 241}) becomeFriends(server, player, server.population.simulated(place)->id);
    completePuzzlePlayer(player);
}

void completePuzzlePlayer(ServerPlayer& player) {
    for (int64_t wayPoint = MIN_MAPID; wayPoint <= std::min(player.basic.read().MaxMap, MAX_MAPID); ++wayPoint)
        if (!player.maps.has(wayPoint)) player.maps.add({wayPoint});
    player.event(COOL_PUZZLE_VALUES, COOLDOWN_INFI);
    if (!player.event(COOL_JUMP_MAP)) player.event(COOL_JUMP_MAP, COOLDOWN_INFI).value() = FIRST_JUMPS;
}

}  // namespace puzzle

void loadPuzzleAnswers() {
    puzzle::loadLevelAnswers();
    puzzle::loadDailyAnswers();
    puzzle::loadAwardAnswers();
    puzzle::loadStoreAnswers();
    puzzle::loadRankingAnswers();
    puzzle::loadEarlyAnswers();
}
