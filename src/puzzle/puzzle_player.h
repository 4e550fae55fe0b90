// The player of the match-3 mode, and the rules of the map that client and server share.
#pragma once

#include "modes/campaign/map_record.h"
#include "profile/basic_record.h"
#include "profile/cooldown_record.h"
#include "profile/event_flags.h"
#include "puzzle/map_constants.h"
#include "puzzle/rules/level.h"
#include "runtime/game_clock.h"

namespace puzzle {

// The bit of `PlayerFlag` that marks a player of the match-3 mode. `MaxMap` can't tell, since the older campaign also
// counts from 1001.
constexpr int64_t PF_Puzzle = 8;
inline bool isPuzzlePlayer(const BasicRecord& player) { return player.PlayerFlag & PF_Puzzle; }

// The id of a stored record that never expires. It holds five numbers of the player that the player's main record has
// no place for; `PuzzleValue` names them.
constexpr int64_t COOL_PUZZLE_VALUES = 9114;
enum PuzzleValue { DailyMask, DailyWeek, StarRewardCount, PayCount, PayTime };

// The number of a day that begins at midnight UTC. Sign-ins, tips and the daily mission go by these days.
constexpr int64_t dayNumber(int64_t time) { return time / ONE_DAY_SEC; }

// ---- The levels of the map

constexpr int64_t LEVEL_ENERGY = 5;
constexpr int64_t levelNumber(int64_t wayPoint) { return wayPoint - 1000; }

constexpr int64_t JUMPED = 1;  // the score of a level that the player has skipped
inline bool isPassed(const MapRecord& map) { return map.honorPve > 0 || map.scorePve == JUMPED; }
// The first level that the player hasn't passed. `furthest` is the record of `MaxMap`, which may lie behind a closed
// gate or be the last level.
inline int64_t nextLevel(const MapRecord& furthest) { return furthest.mapId + isPassed(furthest); }

inline const std::array<PreGameProp, 3>& propsBefore(const Level& level) {
    return MapModle_Items[level.gameType() == pGAMETYPE_STEP ? 0 : 1];
}
// Returns the id of the record that notes that the player got a free item in the tutorial of this level. Returns 0 if
// the tutorial gives no such item.
constexpr int64_t lessonPropEvent(int64_t wayPoint, int slot) {
    return (wayPoint == 1010 && slot == 1) || (wayPoint == 1020 && slot == 3) ? 9120 + slot : 0;
}

// ---- Gates, keys and jumps

constexpr int64_t HELPERS_AT_A_GATE = 3, FIRST_GATE = MAP_GATES[0].level;
// The price of opening a gate in diamonds, on devices where gates aren't sold for money.
constexpr int64_t GATE_PRICE = 20;
// The result code if the player asks only friends for help at a gate whom they have already asked there.
constexpr int64_t FRIENDS_ASKED_BEFORE = 5002;
// Whether enough friends have come to open the gate for free. `help` is the record COOL_PLAYER_HELP_UNLOCK, or null.
inline bool friendsOpenGate(const CooldownRecord* help) {
    return help && help->Flag[GATE_HELPERS] >= HELPERS_AT_A_GATE;
}
constexpr const MapGate* gateBehind(int64_t wayPoint) { return wayPoint < MAX_MAPID ? MapLockConf(wayPoint) : nullptr; }
constexpr const PlanetKey* keyOfStretch(int64_t wayPoint) {
    for (const PlanetKey& key : MapRewardWithKey)
        if (wayPoint <= key.level) return &key;
    return nullptr;
}

constexpr int64_t FIRST_JUMP = 1010, FIRST_JUMPS = 1;
constexpr int64_t jumpsPrice(int64_t count) { return count == 3 ? 150 : count == 5 ? 250 : 0; }
// Whether the player may skip a level. `furthest` is the record of `MaxMap`.
inline bool mayJump(const MapRecord& furthest) {
    return furthest.mapId >= FIRST_JUMP && furthest.mapId < MAX_MAPID && !isPassed(furthest);
}

// ---- Today's mission, which is stored in a timed record

enum DailyMissionKind { MISSION_NEW_LEVELS = 1, MISSION_GAMES };
struct DailyMission {
    int64_t kind, progress, target;
    bool done() const { return progress >= target; }
};
inline DailyMission dailyMissionIn(const CooldownRecord& event, int64_t nextLevel) {
    const int64_t kind = event.Flag[MISSION_KIND], target = event.Flag[MISSION_TARGET];
    return {kind,
            std::min(kind == MISSION_NEW_LEVELS ? nextLevel - event.Flag[MISSION_FIRST_LEVEL]
                                                : event.Flag[MISSION_GAMES_PLAYED],
                     target),
            target};
}
constexpr int64_t DAILY_MISSION_GOLD = 5;

// ---- The VIP passes and their daily diamonds

// The price of VIP pass 2 in diamonds. On iOS the pass isn't sold for money.
constexpr int64_t VIP2_PRICE = 150, VIP2_PRICE_ON_IOS = 200;
// The diamonds that each VIP pass pays a day, for passes 0 to 2.
constexpr std::array<int64_t, 3> VIP_DAILY_GOLD{5, 10, 20};
constexpr int64_t VIP0_FROM = 1031;

inline std::vector<Reward> chatLoginAward() { return {{GOLD, 20}, {MONEY, 10000}, {110000009, 1}}; }

// ---- The prices and contents of gift packs

enum Gift : int64_t { POWER_MAGIC_GIFT = 6660, VIP_GIFT, SUPER_GIFT, ONE_YUAN_GIFT };
constexpr int64_t VIP_GIFT_STAMINA = 50;
// A gift's price in diamonds; 0 for a gift that is sold for money.
constexpr int64_t giftPrice(int64_t gift, bool ios) {
    return gift == SUPER_GIFT ? 108 : ios && gift != ONE_YUAN_GIFT ? 250 : 0;
}
// Returns the rewards for a gift, mission or other thing by its id. Only for reward tables whose column `needs` holds
// ids; in others it holds the score that a reward needs.
inline std::vector<Reward> rewardsFor(const RewardTable& table, int64_t id) {
    const auto tier = std::ranges::find(table, id, &RewardTier::needs);
    return tier == table.end() ? std::vector<Reward>{} : tier->rewards;
}
std::vector<Reward> giftContents(int64_t gift);
std::vector<Reward> rescueRewards(const RescueMission& mission);
constexpr const RescueMission* rescueMission(int64_t id) {
    for (const RescueMission& mission : RESCUE_MISSIONS)
        if (mission.id == id) return &mission;
    return nullptr;
}

// ---- The two activities

constexpr int64_t FLOWER_COINS = 1000, FLOWER_SENT_TODAY = 5001;
constexpr size_t MOST_CHAMPION_LETTERS = 100;

// The measure that decides the rewards of an activity: the score, or the number of things collected. For each of them,
// the week's record stores the total of all plays and the rewards claimed.
enum Ladder { BY_SCORE, BY_COLLECTED };
constexpr size_t totalFlag(Ladder ladder) { return 2 * size_t(ladder); }
constexpr size_t claimedFlag(Ladder ladder) { return 2 * size_t(ladder) + 1; }

struct Activity {
    int64_t level, opensAbove;
    size_t plays;  // the position of today's free plays in the record `COOL_STARWAR`
    int64_t weekEvent;
    std::array<const RewardTable*, 2> tiers;  // the activity's rewards by `Ladder`; null if there are none

    Ladder mainLadder() const { return tiers[BY_SCORE] ? BY_SCORE : BY_COLLECTED; }
};
inline constexpr std::array<Activity, 2> ACTIVITIES{
    {{ENERGY_LEVEL, 1025, 0, COOL_STARWAR_LEVEL_REWARD, {nullptr, &ActivityEnergyTiers}},
     {ROAD_LEVEL, 1030, 1, COOL_WEEKENDACT_SCORE_REWARD, {&ActivityRoadScores, &ActivityRoadMonsters}}}};
constexpr const Activity* activityOf(int64_t level) {
    return level == ENERGY_LEVEL ? &ACTIVITIES[0] : level == ROAD_LEVEL ? &ACTIVITIES[1] : nullptr;
}

}  // namespace puzzle
