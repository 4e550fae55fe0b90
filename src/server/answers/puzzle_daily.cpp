// The match-3 mode's daily rewards: sign-in, today's mission and the passes' diamonds; also its rescue missions.
#include "items/goods_queries.h"
#include "profile/event_flags.h"
#include "puzzle/mission_record.h"
#include "puzzle/puzzle_rewards.h"
#include "puzzle/sign_in_rules.h"
#include "server/answers/puzzle.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "shop/mall.h"

namespace puzzle {
namespace {

// ---- Daily sign-in

SignInCycle signInsOf(ServerPlayer& player, int64_t today) {
    return SignInCycle{puzzleValue(player, DailyMask), puzzleValue(player, DailyWeek), player.basic.read().ReMask}.on(
        today);
}

void beginSale(Request& request, int64_t pack) {
    const MallRow& row = MallConfig[size_t(getIDWithDataId(int(pack)) - 1)];
    const int64_t sale = joinedId(COOL_EVENT_ITEM_TIME_SALE, row.ID);
    if (request.player.event(sale)) return;
    request.player.event(sale, COOLDOWN_DAY, row.EndTime);
    request.extra["offer"] = pack;
}

void signDay(Request& request, SignInCycle cycle, int64_t day, bool makesUp) {
    request.extra["1"] = cycle.count() + 1;
    for (const Reward& reward : cycle.sign(day, makesUp)) {
        if (isLimitTimeDiscountWithDataId(reward.id)) beginSale(request, reward.id);
        else request.reward({reward});
    }
    puzzleValue(request.player, DailyMask) = cycle.mask;
    puzzleValue(request.player, DailyWeek) = cycle.firstDay;
    request.player.basic->ReMask = cycle.madeUp;
}

void signOn(Request& request, int64_t today) {
    constexpr int64_t LUCKY_OFFER = 140000006;
    const SignInCycle cycle = signInsOf(request.player, today);
    request.need(!cycle.isSigned(today));
    const int n = cycle.count() + 1;
    const bool plain = std::ranges::none_of(PuzzleDailyReward[n].rewards, &Reward::id);
    if (plain && n > 1 && request.server.roll(1, cycle.offerOdds(today)) == 1) beginSale(request, LUCKY_OFFER);
    signDay(request, cycle, today, false);
}

void makeUpOn(Request& request, int64_t today) {
    const SignInCycle cycle = signInsOf(request.player, today);
    request.need(cycle.firstMissedDay() < today);
    request.payDiamonds(cycle.makeUpPrice());
    signDay(request, cycle, cycle.firstMissedDay(), true);
}

void signToday(Request& request) { signOn(request, dayNumber(request.now)); }
void signMissedDay(Request& request) { makeUpOn(request, dayNumber(request.now)); }

// Accepts a daily sign-in that the player has made while the client was offline. The arguments are the sign-in's number
// and its time. It counts for its own day if it arrives within a day and the player hasn't signed in since. The answer
// always repeats the number, so that the client can forget the sign-in.
template <bool makesUp>
void takeOverSignIn(Request& request) {
    const int64_t n = request.integer(1), time = request.integer(2);
    const int64_t day = dayNumber(time > request.now - ONE_DAY_SEC ? std::min(time, request.now) : request.now);
    const SignInCycle cycle = signInsOf(request.player, day);
    const bool possible = makesUp
                              ? cycle.firstMissedDay() < day && request.player.basic.read().Gold >= cycle.makeUpPrice()
                              : !cycle.isSigned(day) && !cycle.isSigned(day + 1);
    request.extra["1"] = n;
    if (n != cycle.count() + 1 || !possible) request.code = ERROR_KNOWN;
    else if (makesUp) makeUpOn(request, day);
    else signOn(request, day);
}

// ---- Today's mission

int64_t nextLevelOf(const ServerPlayer& player) {
    const int64_t furthest = player.basic.read().MaxMap;
    const MapRecord* record = player.maps.read(furthest);
    return record ? nextLevel(*record) : furthest;
}

void setDailyMission(Request& request) {
    if (request.player.event(COOL_EVENT_DAY_MISSION)) return;
    const int64_t level = nextLevelOf(request.player);
    const int64_t target = level < 1040 ? 3 : level < 1060 ? 2 : level < 1080 ? 1 : request.server.roll(3, 5);
    request.player.event(COOL_EVENT_DAY_MISSION, COOLDOWN_DAY, 1).Flag = {
        level < 1080 ? MISSION_NEW_LEVELS : MISSION_GAMES, level, 0, target};
}

void countPlay(Request& request) {
    if (CooldownRecord* mission = request.player.event(COOL_EVENT_DAY_MISSION))
        mission->Flag[MISSION_GAMES_PLAYED] =
            std::min(mission->Flag[MISSION_GAMES_PLAYED] + 1, mission->Flag[MISSION_TARGET]);
}

Reward RandomReward(int64_t roll) {
    struct Band {
        int64_t upTo, item, count;
    };
    constexpr std::array<Band, 8> BANDS{{{25, 110000008, 3},
                                         {50, 110000008, 5},
                                         {67, 110000009, 2},
                                         {77, 110000002, 1},
                                         {87, 110000003, 1},
                                         {92, 110000005, 1},
                                         {97, 110000006, 1},
                                         {100, 110000011, 1}}};
    const Band& band = *std::ranges::lower_bound(BANDS, roll, {}, &Band::upTo);
    return {band.item, band.count};
}

// Pays today's mission. If the player also claimed yesterday, a random item is added.
void claimDailyMission(Request& request) {
    ServerPlayer& player = request.player;
    const CooldownRecord* mission = player.event(COOL_EVENT_DAY_MISSION);
    request.need(mission && dailyMissionIn(*mission, nextLevelOf(player)).done());
    request.need(!player.event(COOL_EVENT_DAY_REWARD) &&
                 dayNumber(request.now) != dayNumber(player.base.read().registTime));
    player.event(COOL_EVENT_DAY_REWARD, COOLDOWN_DAY, 1);
    request.reward({GOLD, DAILY_MISSION_GOLD});
    if (player.event(COOL_EVENT_DAY_EXREWARD)) request.reward({RandomReward(request.server.roll(1, 100))});
    else player.event(COOL_EVENT_DAY_EXREWARD, COOLDOWN_DAY, 2);
}

// ---- Daily diamonds for the holders of passes, and other awards

bool isVIP1(ServerPlayer& player) {
    return player.event(COOL_EVENT_BUY_VIP1) ||
           player.event(joinedId(COOL_EVENT_IS_GET_FIRST_CHARGE, FIRST_CHARGE_PASS));
}

template <int pass>
void claimPassDiamonds(Request& request) {
    ServerPlayer& player = request.player;
    const bool holds = pass == 0   ? player.basic.read().MaxMap >= VIP0_FROM
                       : pass == 1 ? isVIP1(player)
                                   : isVIP2(player);
    request.need(holds && !player.event(COOL_EVENT_VIP0_REWARD_TIME + pass));
    player.event(COOL_EVENT_VIP0_REWARD_TIME + pass, COOLDOWN_DAY, 1);
    if (pass == 1) player.event(COOL_EVENT_VIP1_GOLD_1ST, COOLDOWN_INFI);
    request.reward({GOLD, VIP_DAILY_GOLD[pass]});
}

void claimChatLoginAward(Request& request) {
    request.need(!request.player.notes.read<OutsideNotes>().profile.nickname.empty() &&
                 !request.player.event(COOL_WEXIN_AWARD));
    request.player.event(COOL_WEXIN_AWARD, COOLDOWN_INFI);
    request.reward(chatLoginAward());
}

// ---- Rescue missions of the match-3 mode: tasks that the player must do within a day

MissionRecord& askedRescue(Request& request) {
    request.need(request.player.missions.has(request.integer(1)) && rescueMission(request.integer(1)), ERROR_INDEX);
    return request.player.missions[request.integer(1)];
}

void restartRescue(Request& request) {
    MissionRecord& mission = askedRescue(request);
    request.need(mission.isMissed(request.now));
    request.payDiamonds(rescueMission(mission.missionId)->price);
    mission.isDone = RESCUE_OPEN;
    mission.dateStart = request.now;
    mission.dateEnd = request.now + ONE_DAY_SEC;
}

void claimRescue(Request& request) {
    MissionRecord& mission = askedRescue(request);
    request.need(mission.isDone == RESCUE_DONE);
    mission.isDone = RESCUE_CLAIMED;
    request.reward(rescueRewards(*rescueMission(mission.missionId)));
}

void layOutRescues(ServerPlayer& player) {
    const Calendar today = calendarOf(serverNow());
    int64_t start = timeOf({today.year, today.month, today.day, 0});
    for (const RescueMission& row : RESCUE_MISSIONS) {
        if (!player.missions.has(row.id))
            player.missions.add(
                {.missionId = row.id, .flag1 = row.star, .dateStart = start, .dateEnd = start + ONE_DAY_SEC});
        start += ONE_DAY_SEC;
    }
}

}  // namespace

void rescueLevelPassed(ServerPlayer& player, int64_t wayPoint, int stars) {
    if (wayPoint == RescueTriggerMapId) layOutRescues(player);
    const auto row = std::ranges::find(RESCUE_MISSIONS, wayPoint, &RescueMission::target);
    MissionRecord* mission = row == RESCUE_MISSIONS.end() ? nullptr : player.missions.find(row->id);
    if (!mission || mission->isDone != RESCUE_OPEN) return;
    if (serverNow() >= mission->dateEnd) mission->isDone = RESCUE_FAILED;
    else if (stars >= mission->flag1) mission->isDone = RESCUE_DONE;
}

void loadDailyAnswers() {
    answer(SYS_BASIC, "DailyWork", signToday, PUZZLE_GAME);
    answer(SYS_BASIC, "DailyWorkFix", signMissedDay, PUZZLE_GAME);
    answer(SYS_BASIC, "Daily", takeOverSignIn<false>, PUZZLE_GAME);
    answer(SYS_BASIC, "DailyFix", takeOverSignIn<true>, PUZZLE_GAME);
    answer(SYS_BASIC, "DailyMission", setDailyMission, PUZZLE_GAME);
    answer(SYS_BASIC, "PlayTimes", countPlay, PUZZLE_GAME);
    answer(SYS_BASIC, "TodayReward", claimDailyMission, PUZZLE_GAME);
    answer(SYS_BASIC, "GetVIP0Reward", claimPassDiamonds<0>, PUZZLE_GAME);
    answer(SYS_BASIC, "GetVIP1Reward", claimPassDiamonds<1>, PUZZLE_GAME);
    answer(SYS_BASIC, "GetVIP2Reward", claimPassDiamonds<2>, PUZZLE_GAME);
    answer(SYS_BASIC, "WeXinAward", claimChatLoginAward, PUZZLE_GAME);
    answer(SYS_MISSION, "RestartRescue", restartRescue, PUZZLE_GAME);
    answer(SYS_MISSION, "GetRewardRescue", claimRescue, PUZZLE_GAME);
}

}  // namespace puzzle
