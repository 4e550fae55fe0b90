// What the server's answers for the match-3 mode share, and where the card game's answers hand over to them.
#pragma once

#include "puzzle/puzzle_player.h"
#include "server/player_profile.h"
#include "server/request.h"

namespace puzzle {

// Turns a new player into one of this mode.
void makePuzzlePlayer(Server& server, ServerPlayer& player);
void completePuzzlePlayer(ServerPlayer& player);

// Operations that the card game has too. False where the request is the card game's.
bool levelReadyGo(Request& request);
bool levelUpload(Request& request);
bool buyMallRow(Request& request);
bool redeemPuzzleCode(Request& request, const std::string& code);

// Uses up a paid order of one of these products; false where there is none.
bool takeOrder(ServerPlayer& player, std::initializer_list<int> products);

int64_t& puzzleValue(ServerPlayer& player, PuzzleValue which);
bool isVIP2(ServerPlayer& player);  // bought, or for some days
// Lends the second pass, or extends the loan; false if he has gained nothing and hasn't bought it either.
bool addFreeVIP2(ServerPlayer& player, int64_t days);
MapRecord& levelOf(ServerPlayer& player, int64_t wayPoint);

// What a level's end means for the rescue missions.
void rescueLevelPassed(ServerPlayer& player, int64_t wayPoint, int stars);
void countWinForMissions(ServerPlayer& player, int stars);  // and for the daily ones of the early screens

// What a win means for the achievements.
void noteLevelWon(ServerPlayer& player, const Level& level, int64_t movesLeft);
int64_t placeOnLevel(Request& request, const Level& level, bool amongFriends);  // from 1

struct RoadNotes {
    ById<int64_t> weeks;  // the weekend activity's totals of this week and the last, by their ends
    static void registerKeys(Keys<RoadNotes>& keys);
};
struct ChampionNotes {
    ChampionTitle last;
    static void registerKeys(Keys<ChampionNotes>& keys);
};

CooldownRecord& freePlays(ServerPlayer& player);  // of the activities, today

void loadAwardAnswers();
void loadLevelAnswers();
void loadDailyAnswers();
void loadStoreAnswers();
void loadRankingAnswers();
void loadEarlyAnswers();

}  // namespace puzzle
