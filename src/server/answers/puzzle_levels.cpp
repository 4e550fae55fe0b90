// Progress on the match-3 map: starting and ending levels, opening gates, jumping over levels, and the rewards for
// stars and activities.
#include "net/player.h"
#include "profile/event_flags.h"
#include "puzzle/puzzle_rewards.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/answers/puzzle.h"
#include "server/fights.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "shop/carrier_products.h"
#include "social/friend_record.h"

namespace puzzle {
namespace {

// ---- Rewards of the match-3 mode's weekly activities

CooldownRecord& weekOf(ServerPlayer& player, const Activity& activity) {
    return player.event(activity.weekEvent, COOLDOWN_SEC, endOfSeason(serverNow()) - serverNow());
}

void getActivityPlays(Request& request) { freePlays(request.player); }

void claimActivityTier(Request& request) {
    const Activity* activity = activityOf(request.integer(1));
    const auto ladder = request.integer(2) == BY_SCORE ? BY_SCORE : BY_COLLECTED;
    request.need(activity && activity->tiers[ladder], ERROR_INDEX);
    const RewardTable& tiers = *activity->tiers[ladder];
    auto& week = weekOf(request.player, *activity).Flag;
    int64_t& claimed = week[claimedFlag(ladder)];
    request.need(claimed < tiers.size() && week[totalFlag(ladder)] >= tiers[claimed + 1].needs());
    request.reward(tiers[++claimed].rewards);
}

// ---- Beginning a match-3 level

// Takes the energy for a level, or one of the day's free plays if it is an activity. While the energy is endless, the
// free plays are kept for later.
void takeLevelEnergy(Request& request, const Activity* activity) {
    ServerPlayer& player = request.player;
    if (player.event(COOL_EVENT_INFINITE_STAMINA) || player.event(COOL_EVENT_STAMINA_BUY_INFINITE)) return;
    if (activity)
        if (int64_t& plays = freePlays(player).Flag[activity->plays]; plays > 0) return void(--plays);
    addStamina(*player.basic, 0);
    request.pay(&BasicRecord::Stamina, LEVEL_ENERGY);
}

void payForProp(Request& request, const Level& level, int slot) {
    ServerPlayer& player = request.player;
    const PreGameProp& prop = propsBefore(level)[size_t(slot - 1)];
    request.need(level.wayPoint >= prop.wayPoint, ERROR_INDEX);
    const int64_t lesson = lessonPropEvent(level.wayPoint, slot), daily = joinedId(COOL_EVENT_VIP2_FREE_ITEM, slot);
    if (lesson && !player.event(lesson)) player.event(lesson, COOLDOWN_INFI);
    else if (isVIP2(player) && !player.event(daily)) player.event(daily, COOLDOWN_DAY, 1);
    else request.payMoney(prop.money);
}

// ---- Ending a match-3 level

void payStars(Request& request, const Level& level, int held, int stars) {
    const auto coins = [vip = isVIP2(request.player)](int64_t amount) { return vip ? amount * 3 / 2 : amount; };
    int64_t money = 0, energy = 0;
    for (int star = 1; star <= stars; ++star) {
        const Level::Award award = level.awards(star);
        money += coins(star > held ? award.Money : award.Money / 10);
        if (star > held) energy += award.Power;
    }
    request.reward({MONEY, money});
    BasicRecord& basic = *request.player.basic;
    addStamina(basic, 0);  // adds the stamina that has grown until now, before the cap is applied
    request.reward({STAMINA, std::min(energy, basic.MaxStamina - basic.Stamina)});
}

struct ShutGate {
    int64_t level = 0;           // the match-3 level before the gate
    std::vector<int64_t> asked;  // friends who were asked to help open the gate
    static void registerKeys(Keys<ShutGate>& keys) {
        keys.registerKey("level", &ShutGate::level);
        keys.registerKey("asked", &ShutGate::asked);
    }
};
struct LevelNotes {
    ShutGate gate;  // the gate before which the player waits
    static void registerKeys(Keys<LevelNotes>& keys) { keys.registerKey("gate", &LevelNotes::gate); }
};

void openNextLevel(ServerPlayer& player) { levelOf(player, ++player.basic->MaxMap); }

// Moves the player on after the furthest level was won or jumped over for the first time: to the next level, or to a
// gate that is still shut.
void leaveFurthestLevel(ServerPlayer& player) {
    const int64_t level = player.basic.read().MaxMap;
    if (const PlanetKey* key = keyOfStretch(level); key && key->level == level) {
        player.addGoods(key->itemId, 1);
        sendRewards(player, "成就礼包", planetKeyTitle(*key), {{GOLD, key->gold}});
    }
    if (const MapGate* gate = gateBehind(level)) {
        player.events.add(makeCooldown(COOL_EVENT_TIMEUP_UNLOCK, COOLDOWN_SEC, gate->lockTime, 0, serverNow()));
        player.notes.of<LevelNotes>().gate = {.level = level};
    } else if (level < MAX_MAPID) {
        openNextLevel(player);
    }
}

void endMapLevel(Request& request, const Level& level, int64_t score) {
    ServerPlayer& player = request.player;
    const int stars = level.honor(score);
    if (stars == 0) return;
    MapRecord& map = levelOf(player, level.wayPoint);
    const bool first = !isPassed(map);
    const int held = int(std::max<int64_t>(map.honorPve, 0));
    map.scorePve = std::max(map.scorePve, score);
    map.honorPve = std::max(held, stars);
    map.IsGetPve = 1;
    player.basic->StarCount += map.honorPve - held;
    payStars(request, level, held, stars);
    if (first && level.wayPoint == player.basic.read().MaxMap) leaveFurthestLevel(player);
    rescueLevelPassed(player, level.wayPoint, stars);
    countWinForMissions(player, stars);
}

void endActivityLevel(ServerPlayer& player, const Activity& activity, int64_t score, int64_t collected) {
    auto& week = weekOf(player, activity).Flag;
    const int64_t total = week[totalFlag(BY_SCORE)] += score;
    week[totalFlag(BY_COLLECTED)] += collected;
    if (activity.level != ROAD_LEVEL) return;
    player.event(COOL_ROOKIE_WEEKACT, COOLDOWN_INFI);
    // Keeps the player's total score of this week and of the last one. The weekend activity's ranking needs both.
    const int64_t end = endOfSeason(serverNow()), lastEnd = end - 7 * ONE_DAY_SEC;
    auto& weeks = player.notes.of<RoadNotes>().weeks;
    const int64_t lastTotal = weeks[lastEnd];
    weeks = {{{lastEnd, lastTotal}, {end, total}}};
}

// ---- Gates on the map, which open for stars, for a payment or with the help of friends

void askForHelp(Request& request) {
    constexpr int64_t COMES_AFTER = 10;
    auto& asked = request.player.notes.of<LevelNotes>().gate.asked;
    const size_t before = asked.size();
    for (const Value& one : request.table(3)) {
        const int64_t id = integer(one);
        if (!request.player.friends.has(id) || std::ranges::count(asked, id)) continue;
        asked.push_back(id);
        request.server.later(request.player, COMES_AFTER, "friendHelpsAtGate",
                             {id, request.player.basic.read().MaxMap});
    }
    request.need(asked.size() > before, FRIENDS_ASKED_BEFORE);
}

void friendHelpsAtGate(Server&, ServerPlayer& player, const Value& about) {
    if (integer(at(about, 2)) != player.basic.read().MaxMap) return;
    auto& help = player.event(COOL_PLAYER_HELP_UNLOCK, COOLDOWN_INFI).Flag;
    if (help[GATE_HELPERS] < HELPERS_AT_A_GATE) help[size_t(help[GATE_HELPERS]++)] = integer(at(about, 1));
}

void unlockGate(Request& request) {
    enum { STARS = 1, PAID, FRIENDS, ASK_FRIENDS };
    constexpr std::array<int64_t, 5> GIFTS{110000002, 110000003, 110000005, 110000006, 110000011};
    ServerPlayer& player = request.player;
    const int64_t level = request.integer(1), way = request.integer(2);
    const MapGate* gate = gateBehind(level);
    request.need(gate && level == player.basic.read().MaxMap && isPassed(levelOf(player, level)), ERROR_INDEX);
    request.extra["way"] = way;
    if (way == ASK_FRIENDS) return askForHelp(request);

    const bool waited = player.notes.read<LevelNotes>().gate.level == level && !player.event(COOL_EVENT_TIMEUP_UNLOCK);
    if (way == STARS) request.need(waited || player.basic.read().StarCount >= gate->star);
    else if (way == FRIENDS) request.need(friendsOpenGate(player.event(COOL_PLAYER_HELP_UNLOCK)));
    else if (way == PAID && request.integer(6, 0) == OSTYPE_IOS) request.payDiamonds(GATE_PRICE);
    else request.need(way == PAID && takeOrder(player, {PRODUCT_GATE}));
    player.events.remove(COOL_EVENT_TIMEUP_UNLOCK);
    player.events.remove(COOL_PLAYER_HELP_UNLOCK);
    player.notes.of<LevelNotes>().gate = {};
    openNextLevel(player);
    if (level == FIRST_GATE) request.reward({GIFTS[size_t(request.server.roll(0, GIFTS.size() - 1))], 1});
}

// ---- Jumping over levels, and rewards for stars

void jumpLevel(Request& request) {
    MapRecord& map = levelOf(request.player, request.player.basic.read().MaxMap);
    int64_t& jumps = request.player.event(COOL_JUMP_MAP, COOLDOWN_INFI).value();
    request.need(mayJump(map) && jumps > 0);
    --jumps;
    map.scorePve = JUMPED;
    map.IsGetPve = 1;
    leaveFurthestLevel(request.player);
}

void buyJumps(Request& request) {
    const int64_t count = request.integer(1);
    request.need(jumpsPrice(count) > 0, ERROR_INDEX);
    request.payDiamonds(jumpsPrice(count));
    request.player.event(COOL_JUMP_MAP, COOLDOWN_INFI).value() += count;
}

void claimStarTier(Request& request) {
    int64_t& claimed = puzzleValue(request.player, StarRewardCount);
    if (claimed >= StarReward.size() || request.player.basic.read().StarCount < StarReward[claimed + 1].needs()) return;
    request.extra["1"] = ++claimed;
    request.reward(StarReward[claimed].rewards);
}

}  // namespace

CooldownRecord& freePlays(ServerPlayer& player) {
    constexpr int64_t PLAYS = 3;
    if (CooldownRecord* plays = player.event(COOL_STARWAR)) return *plays;
    const int weekday = weekdayOf(serverNow());
    CooldownRecord& plays = player.event(COOL_STARWAR, COOLDOWN_DAY, 1);
    plays.Flag = {PLAYS, weekday == 0 || weekday == 6 ? PLAYS : 0};
    return plays;
}

bool levelReadyGo(Request& request) {
    ServerPlayer& player = request.player;
    const bool puzzling = isPuzzlePlayer(player.basic.read());
    if (!puzzling && !request.argument(1).is_boolean()) return false;
    request.need(puzzling);
    const int64_t wayPoint = request.integer(2), furthest = player.basic.read().MaxMap;
    const Level* level = MapCondition(wayPoint);
    const Activity* activity = activityOf(wayPoint);
    request.need(level && (activity ? furthest > activity->opensAbove : wayPoint <= furthest), ERROR_INDEX);

    takeLevelEnergy(request, activity);
    const Value& chosen = request.argument(4);
    for (int slot = 1; slot <= 3; ++slot)
        if (chosen.is_array() && std::count(chosen.begin(), chosen.end(), slot)) payForProp(request, *level, slot);
    openFight(request, "puzzle", 0, wayPoint);
    return true;
}

bool levelUpload(Request& request) {
    constexpr int64_t MOST_POINTS = 99999999;
    const Value& result = request.table(1);
    const bool puzzling = isPuzzlePlayer(request.player.basic.read());
    if (!puzzling && !result.contains("PVEScore")) return false;
    request.need(puzzling);
    const int64_t wayPoint = integer(field(result, "wayPoint"));
    const KeptFight fight = lastFight(request.player, "puzzle");
    // A result must belong to the level that the player is playing. If no level is open, it may repeat the result of
    // the last one, because the server's answer may have been lost.
    const Value& known = fight.open ? fight.about : field(fight.answer, "wayPoint");
    if (integer(known, -1) != wayPoint || !MapCondition(wayPoint)) return true;

    closeFight(request, "puzzle", 0, [&](const Value&, bool) {
        const auto reported = [&](const char* key) {
            return std::clamp<int64_t>(integer(field(result, key)), 0, MOST_POINTS);
        };
        request.extra["wayPoint"] = wayPoint;
        if (const Activity* activity = activityOf(wayPoint))
            endActivityLevel(request.player, *activity, reported("PVEScore"), reported("collected"));
        else endMapLevel(request, *MapCondition(wayPoint), reported("PVEScore"));
        if (const Level& level = *MapCondition(wayPoint); !level.isActivity() && level.honor(reported("PVEScore")) > 0)
            noteLevelWon(request.player, level, reported("lastStep"));
    });
    return true;
}

void loadLevelAnswers() {
    answer(SYS_BASIC, "MapUnlock", unlockGate, PUZZLE_GAME);
    answer(SYS_BASIC, "JumpMap", jumpLevel, PUZZLE_GAME);
    answer(SYS_BASIC, "BuyJumpNum", buyJumps, PUZZLE_GAME);
    answer(SYS_BASIC, "BuyJumpTime", acknowledge, PUZZLE_GAME);  // a jump over a level never has to wait
    answer(SYS_BASIC, "StarsReward", claimStarTier, PUZZLE_GAME);
    answer(SYS_BASIC, "GetActivityPlays", getActivityPlays, PUZZLE_GAME);
    answer(SYS_BASIC, "GetActivityTier", claimActivityTier, PUZZLE_GAME);
    onTime("friendHelpsAtGate", friendHelpsAtGate);
}

}  // namespace puzzle
