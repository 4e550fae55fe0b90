// Functions that the server's files for the match-3 mode share. The card game's files call some of them to pass on
// requests of match-3 players.
#pragma once

#include "puzzle/puzzle_player.h"
#include "server/player_profile.h"
#include "server/request.h"

namespace puzzle {

// Turns a new player into a player of the match-3 mode.
void makePuzzlePlayer(Server& server, ServerPlayer& player);
void completePuzzlePlayer(ServerPlayer& player);

// These functions answer operations that exist in both the card game and the match-3 mode. They return false if the
// request belongs to the card game.
bool levelReadyGo(Request& request);
bool levelUpload(Request& request);
bool buyMallRow(Request& request);
bool redeemPuzzleCode(Request& request, const std::string& code);

// Uses up the player's paid order for one of these store products. Returns false if the player has no such order.
bool takeOrder(ServerPlayer& player, std::initializer_list<int> products);

int64_t& puzzleValue(ServerPlayer& player, PuzzleValue which);
bool isVIP2(ServerPlayer& player);  // true if the player has bought the second pass, or has it for some days
// Lends the player the second pass (VIP2) for some days, or extends the loan. Returns false if `days` is 0 and the
// player hasn't bought the pass.
bool addFreeVIP2(ServerPlayer& player, int64_t days);
MapRecord& levelOf(ServerPlayer& player, int64_t wayPoint);

// Updates the rescue missions after a won level.
void rescueLevelPassed(ServerPlayer& player, int64_t wayPoint, int stars);
void countWinForMissions(ServerPlayer& player, int stars);  // counts a won match-3 level for the missions

// Counts a won match-3 level for the achievements.
void noteLevelWon(ServerPlayer& player, const Level& level, int64_t movesLeft);
int64_t placeOnLevel(Request& request, const Level& level, bool amongFriends);  // returns the player's rank on a level

struct RoadNotes {
    ById<int64_t> weeks;  // scores in the weekend activity of this week and the last, by the weeks' ends
    static void registerKeys(Keys<RoadNotes>& keys);
};
struct ChampionNotes {
    ChampionTitle last;
    static void registerKeys(Keys<ChampionNotes>& keys);
};

// Returns the record that counts how many free plays of the match-3 activities the player has left today.
CooldownRecord& freePlays(ServerPlayer& player);

void loadAwardAnswers();
void loadLevelAnswers();
void loadDailyAnswers();
void loadStoreAnswers();
void loadRankingAnswers();
void loadEarlyAnswers();

}  // namespace puzzle
