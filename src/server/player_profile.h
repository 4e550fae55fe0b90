// A profile is what other players see of a real or simulated player. All rankings, lists and opponents are made from
// profiles.
#pragma once

#include "heroes/card_record.h"
#include "items/equipment/item_record.h"
#include "profile/army_record.h"
#include "server/notes.h"
#include "social/wechat_record.h"

class ServerPlayer;

// The results of a real player in the match-3 mode's weekend activity.
struct ChampionTitle {
    int64_t week = 0;   // the end of the week in which the player last won the title
    int64_t times = 0;  // how many titles the player has won
    std::string words;
    static void registerKeys(Keys<ChampionTitle>& keys);
};

// The server keeps players' results for some time after a day or season has ended. A player who was offline gets their
// final rank at the next login, and it is computed from the results of all players.

// A real player's result in a day's race for the furthest stage.
struct DayRace {
    int64_t stage = 0;
    int64_t reach = 0;  // the player's furthest stage ever, by which rivals are chosen
    static void registerKeys(Keys<DayRace>& keys);
};
struct RaceNotes {
    ById<DayRace> races;  // the player's races by game day
    static void registerKeys(Keys<RaceNotes>& keys);
};

// A real player's result in a season of the arena by score.
struct SeasonScore {
    int64_t grade = 4, score = 0;
    static void registerKeys(Keys<SeasonScore>& keys);
};
constexpr size_t ARENA_SEASONS_KEPT = 8;
struct ArenaSeasonNotes {
    ById<SeasonScore> seasons;  // the player's arena results, by the time when each season ends
    static void registerKeys(Keys<ArenaSeasonNotes>& keys);
};

struct PlayerProfile {
    int64_t id = 0;
    int place = -1;  // the place among the simulated players, from 0 for the weakest
    bool simulated() const { return place >= 0; }

    std::string name, words;  // `words` is the player's signature
    int64_t face = 1, level = 1, vip = 0;
    int64_t lastLogin = 0, lastSeen = 0;
    int64_t unionId = 0;  // only set for real players; `unionOf` also knows the simulated players' unions
    WeChatRecord outside;

    int64_t stage = 1;    // the furthest stage that the player has reached, from 1
    ById<DayRace> races;  // a real player's daily races, including today's
    int64_t medals = 0;
    int64_t score = 0, wins = 0, losses = 0;  // the player's results in the arena by score
    int64_t grade = 4;                        // the player's grade in the arena by score; 1 is the best
    ById<SeasonScore> seasons;                // a real player's results in the arena by score, by season
    int64_t puzzleMap = 1001, stars = 0;      // in the match-3 mode: the furthest level, and the stars of all levels
    int64_t campaignStars = 0;                // the stars of all stages of the town's campaign

    struct BossKill {
        int64_t time = 0, strength = 0;
    };
    std::map<int64_t, BossKill> firstKills;  // a real player's first victories over guard bosses, by the boss's number

    // ---- Other results of real players. Those of simulated players follow from their stage and strength
    int64_t towerFloor = 0, towerTime = 0;  // the highest floor in the town's tower, and when the player reached it
    ById<int64_t> trialScores;              // the player's best score in each trial
    ById<int64_t> levelScores;              // best scores on the match-3 levels that the player has won
    ById<int64_t> roadWeeks;                // scores in the match-3 mode's weekend activity, by the weeks' ends
    ChampionTitle title;
    int warCity = 0;  // the player's city in the country war; 0 outside it

    // ---- The player's line-up of heroes
    struct Worn {
        ItemRecord piece;
        int64_t level = 0;  // the level of the slot in which the piece is worn
    };
    std::vector<CardRecord> heroes;             // the line-up's heroes, in the order of their slots
    std::map<int64_t, std::vector<Worn>> worn;  // the equipment that each hero wears
    CardRecord ensign;
    int64_t strength = 0;
    int64_t topStrength = 0;  // the strength of the best six heroes, as the town shows it
};

// The nickname and portrait of a player who has logged in with an account of a chat service. Empty for all other
// players.
struct OutsideNotes {
    WeChatRecord profile;
    static void registerKeys(Keys<OutsideNotes>& keys);
};

// Returns a real player's current profile with one of the line-ups. If that line-up is empty, the main one is used.
PlayerProfile profileOf(const ServerPlayer& player, int64_t army = ArmyType_Normal);

// ---- A player's line-up in the forms that the client gets
Value armyValue(const PlayerProfile& profile);    // heroes' ids and strength: {Card1ID … Card6ID, fightStrenth}
Value heroesValue(const PlayerProfile& profile);  // the records of the line-up's heroes, by hero id
Value wornValue(const PlayerProfile& profile);    // equipment by hero: {DataID, Level, Refine1 …, SubclassVal}
