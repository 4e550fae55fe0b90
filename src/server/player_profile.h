// What other players see of a player, real or simulated. Every row of every list, and every opponent, is made from it.
#pragma once

#include "heroes/card_record.h"
#include "items/equipment/item_record.h"
#include "profile/army_record.h"
#include "server/notes.h"
#include "social/wechat_record.h"

class ServerPlayer;

// What a real player has won in the match-3 mode's weekend activity.
struct ChampionTitle {
    int64_t week = 0;   // of the last one, by its end
    int64_t times = 0;  // that he has won one
    std::string words;
    static void registerKeys(Keys<ChampionTitle>& keys);
};

// What has ended for a real player stays for a while: others look at the same day or season with their own next login.

// His day's race for the furthest stage.
struct DayRace {
    int64_t stage = 0;
    int64_t reach = 0;  // his furthest ever, by which rivals find each other
    static void registerKeys(Keys<DayRace>& keys);
};
struct RaceNotes {
    ById<DayRace> races;  // by game day
    static void registerKeys(Keys<RaceNotes>& keys);
};

// Where he stands in a season of the arena by score.
struct SeasonScore {
    int64_t grade = 4, score = 0;
    static void registerKeys(Keys<SeasonScore>& keys);
};
constexpr size_t ARENA_SEASONS_KEPT = 8;
struct ArenaSeasonNotes {
    ById<SeasonScore> seasons;  // by their ends
    static void registerKeys(Keys<ArenaSeasonNotes>& keys);
};

struct PlayerProfile {
    int64_t id = 0;
    int place = -1;  // among the simulated players, from 0, the weakest
    bool simulated() const { return place >= 0; }

    std::string name, words;  // `words` is his signature
    int64_t face = 1, level = 1, vip = 0;
    int64_t lastLogin = 0, lastSeen = 0;
    int64_t unionId = 0;  // of a real player; `unionOf` knows everybody's
    WeChatRecord outside;

    int64_t stage = 1;    // the furthest of the stage run, from 1
    ById<DayRace> races;  // of a real player, with today's
    int64_t medals = 0;
    int64_t score = 0, wins = 0, losses = 0;  // in the arena by score
    int64_t grade = 4;                        // there, 1 the best
    ById<SeasonScore> seasons;                // there, of a real player, with this one
    int64_t puzzleMap = 1001, stars = 0;      // his furthest level of the match-3 mode; the stars of all levels

    struct BossKill {
        int64_t time = 0, strength = 0;
    };
    std::map<int64_t, BossKill> firstKills;  // of a real player, by the guard boss's number

    // ---- What else a real player is ranked by; a simulated one's results follow from his stage and his strength
    int64_t towerFloor = 0, towerTime = 0;  // the highest of the older tower, and when he reached it
    ById<int64_t> trialScores;              // by trial
    ById<int64_t> levelScores;              // of the match-3 levels that he has won
    ById<int64_t> roadWeeks;                // of the weekend activity there, by the weeks' ends
    ChampionTitle title;
    int warCity = 0;  // where he stands in the country war; 0 outside it

    // ---- His line-up
    struct Worn {
        ItemRecord piece;
        int64_t level = 0;  // of its slot
    };
    std::vector<CardRecord> heroes;             // in the order of their slots
    std::map<int64_t, std::vector<Worn>> worn;  // by hero
    CardRecord ensign;
    int64_t strength = 0;
};

// What a login with an outside account has brought; all others have blanks.
struct OutsideNotes {
    WeChatRecord profile;
    static void registerKeys(Keys<OutsideNotes>& keys);
};

// A real player as he is now, with one of his line-ups; the main one stands in for an empty one.
PlayerProfile profileOf(const ServerPlayer& player, int64_t army = ArmyType_Normal);

// ---- The forms in which a line-up travels
Value armyValue(const PlayerProfile& profile);    // {Card1ID … Card6ID, fightStrenth}
Value heroesValue(const PlayerProfile& profile);  // hero → his record
Value wornValue(const PlayerProfile& profile);    // hero → piece → {DataID, Level, Refine1 …, SubclassVal}
