// The return to the city: the player starts again at the main screen's first stage, and gets medals for the stages that
// they had reached. Also the daily race, which ranks players by the furthest stage of the day.
#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "modes/campaign/city_map_record.h"
#include "modes/campaign/conquest_rules.h"
#include "modes/mode_rewards.h"
#include "profile/role_level.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/guard_bosses.h"
#include "server/answers/idle_growth.h"
#include "server/answers/mails.h"
#include "server/answers/stage_run.h"
#include "server/fortunes.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

void revive(Request& request) {
    ServerPlayer& player = request.player;
    BasicRecord& basic = *player.basic;
    const int64_t kind = request.integer(1);
    request.need(kind == RETURN_FOR_DIAMONDS || kind == RETURN_PLAIN, ERROR_INDEX);
    request.need(basic.MaxMap > RETURN_AFTER);
    if (kind == RETURN_FOR_DIAMONDS) {
        request.need(basic.RoleLV >= RETURN_DOUBLES_FROM);
        request.payDiamonds(RETURN_PRICE);
    }

    endSweepBeforeReturn(request);
    const ReturnMedals medals = returnMedals(basic.MaxMap, basic.RoleLV);
    const int64_t gained = (medals.ofStage + medals.bonus) * (kind == RETURN_FOR_DIAMONDS ? 2 : 1);
    basic.Cup += gained;
    basic.TotalCup += gained;
    // A defeat has often just put the player back by a stage, so the furthest stage counts. Stages of earlier runs
    // raise nothing again, because they have already counted at an earlier return.
    raiseRoleLevel(basic, std::min<int64_t>((basic.HistoryMaxMap - STAGE_KEY) / 100, ROLE_LEVEL_MAX));
    basic.Country = request.server.roll(1, 3);
    ++basic.ReviveCount;
    basic.MaxMap = STAGE_KEY + 1;
    basic.MaxMap2 = BOSS_KEY + 1;
    restartStageRun(player, request.now);

    std::vector<int64_t> passed;
    for (auto& [key, boss] : player.cityMaps.all())
        if (key > basic.MaxMap2) passed.push_back(key);
    for (int64_t key : passed) player.cityMaps.remove(key);
    for (auto& [uuid, card] : player.cards.all())
        if (card.TempLevel > 0) player.cards[uuid].TempLevel = 0;
    player.coin->coin = "10";
    for (auto& [id, task] : player.hangups.all())
        if (task.level > 0) player.hangups[id].level = player.hangups[id].finish = 0;
    request.player.push(SYS_CARD, "revive");
    request.player.push(SYS_HANGUP, "revive");
}

// ---- The daily race for the furthest stage

struct Racer {
    int64_t id, reach, stage;
};

// Returns the stage that a simulated player has reached in the daily race at `time`. Each of them starts at a random
// hour, is fast at first, and gets further on some days than on others. `reach` is the furthest stage that they can get
// to.
int64_t simulatedRace(Server& server, int place, int64_t reach, int64_t time) {
    const int64_t day = gameDayOf(time);
    const double passed = 1 - double(GetTimeToFive(time)) / ONE_DAY_SEC;
    const double sets = .5 * luckOf(server, place, LUCK_IN_RACE, 2 * day);
    const double part = .4 + .6 * luckOf(server, place, LUCK_IN_RACE, 2 * day + 1);
    const double way = std::clamp((passed - sets) / .45, 0., 1.);
    return std::max<int64_t>(int64_t(double(reach) * part * std::sqrt(way)), 1);
}

// Returns the ranking of the daily race at `time`, the best player first. The player competes with the 49 others whose
// furthest stages are closest to their own.
std::vector<Racer> dayRanking(Server& server, const ServerPlayer& player, int64_t time) {
    constexpr size_t RIVALS = 49;
    std::vector<Racer> racers;
    for (int place = 0; place < SIMULATED_PLAYERS; ++place) {
        const int64_t reach = stageReached(server, place, time);
        racers.push_back({FIRST_SIMULATED_ID + place, reach, simulatedRace(server, place, reach, time)});
    }
    for (const ProfilePtr& one : server.population.real())
        if (const auto race = one->races.find(gameDayOf(time)); one->id != player.id && race != one->races.end())
            racers.push_back({one->id, race->second.reach, race->second.stage});
    const BasicRecord& basic = player.basic.read();
    const Racer own{player.id, basic.HistoryMaxMap - STAGE_KEY, basic.DailyMaxMap - STAGE_KEY};
    std::ranges::stable_sort(racers, {}, [&](const Racer& one) { return std::abs(one.reach - own.reach); });
    racers.resize(RIVALS);
    racers.push_back(own);
    std::ranges::sort(racers, {}, [](const Racer& one) { return std::pair(-one.stage, one.id); });
    return racers;
}

void joinDailyMapRank(Request& request) {
    request.need(request.player.basic.read().ReviveCount > 0);
    request.repeated = request.player.event(COOL_DAILY_MAP_RANK);
    request.player.today(COOL_DAILY_MAP_RANK);
}

void getDailyMapRank(Request& request) {
    request.need(request.player.event(COOL_DAILY_MAP_RANK));
    request.extra = Value::array();
    for (const Racer& one : dayRanking(request.server, request.player, request.now))
        request.extra.push_back({request.server.population.profile(one.id)->name, STAGE_KEY + one.stage});
}

// Sends the prize of the last daily race at 05:00. The next race counts from the stage where the player is now.
void endDayRanking(Server& server, ServerPlayer& player) {
    const BasicRecord& basic = player.basic.read();
    if (const CooldownRecord* joined = player.events.read(COOL_DAILY_MAP_RANK)) {
        constexpr size_t DAYS_KEPT = 7;
        const auto racers = dayRanking(server, player, joined->EndTime);
        const int64_t rank = std::ranges::find(racers, player.id, &Racer::id) - racers.begin() + 1;
        sendRewards(player, "每日排名赛奖励",
                    dateText(joined->EndTime - ONE_DAY_SEC / 2, "主公在%-m月%-d日的每日排名赛中名列第") +
                        std::to_string(rank) + "，特发奖励，请查收。",
                    DailyMapRankReward.forRank(rank).rewards);
        auto& races = player.notes.of<RaceNotes>().races;
        races[gameDayOf(joined->EndTime)] = {basic.DailyMaxMap - STAGE_KEY, basic.HistoryMaxMap - STAGE_KEY};
        races.keepLatest(DAYS_KEPT, gameDayOf(joined->EndTime));
        player.events.remove(COOL_DAILY_MAP_RANK);
    }
    player.basic->DailyMaxMap = basic.MaxMap;
}

}  // namespace

void loadCityReturnAnswers() {
    answer(SYS_BASIC, "revive", revive);
    answer(SYS_BASIC, "joinDailyMapRank", joinDailyMapRank);
    answer(SYS_BASIC, "getDailyMapRank", getDailyMapRank);
    everyDay(endDayRanking);
}
