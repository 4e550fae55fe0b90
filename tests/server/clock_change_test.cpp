// Tests that players lose nothing when a device's clock is set back, or when a world opens under a wrong date.
#include <filesystem>

#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "host/device.h"
#include "modes/campaign/stage_run.h"
#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "puzzle/puzzle_player.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "runtime/game_clock.h"
#include "server/answers/mails.h"
#include "server/answers/puzzle.h"
#include "server/answers/tasks.h"
#include "server/answers/war_world.h"
#include "server/answers/welfare.h"
#include "server/clock_change.h"
#include "server/timed_events.h"
#include "server/unions.h"
#include "shop/recharge_table.h"
#include "social/special_mail.h"
#include "tests/server/server_test.h"

namespace {

struct SetBack : ServerTest {
    static constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
    int64_t win() { return ask(SYS_MAP, "upload", Value{{"wayPoint", basic().MaxMap + 1}, {"finish", true}}); }
    void turn(int64_t seconds) {
        hostClock.advance(double(seconds));
        ask(SYS_BASIC, "checkNet");
    }
    // Does what a start of the game does when the device shows this date.
    void start(int64_t date) {
        server->keep();
        hostClock.set(double(date));
        correctWrongDate(server->shared().of<WorldNotes>());
        server->logInFor(*player);
        country_war::warGoesOn(*server);
    }
};

TEST_F(SetBack, PlayGoesOnAndTimersKeepTheirRemainingTime) {
    player->cards[1001].TempLevel = 1000;
    player->coin->coin = "100";
    ASSERT_EQ(ask(SYS_HANGUP, "hangupLevelup", 100001, 1), 0);
    for (int64_t back : {HOUR, 365 * DAY}) {
        SCOPED_TRACE(back);
        turn(back);
        ASSERT_EQ(win(), 0);
        ASSERT_EQ(ask(SYS_HANGUP, "manualHangup", 100001), 0);
        ASSERT_EQ(ask(SYS_BASIC, "setSpeedUp"), 0);
        player->event(COOL_DEKARON_CLEAN, COOLDOWN_INFI).Flag = {1003, serverNow() + 600};
        player->today(COOL_BUY_MONEY);
        player->notes["later"] = Value::array();
        server->later(*player, 90, "friendGives");
        basic().Money = serverNow();

        turn(-back);
        EXPECT_EQ(player->events[COOL_TWO_SPEEDUP].EndTime, serverNow() + 1200);
        EXPECT_EQ(player->events[COOL_DEKARON_CLEAN].Flag[SWEEP_GOAL], 1003);
        EXPECT_EQ(player->events[COOL_DEKARON_CLEAN].Flag[SWEEP_END], serverNow() + 600);
        EXPECT_EQ(player->events[COOL_BUY_MONEY].EndTime, endOfGameDay(serverNow()));
        EXPECT_EQ(player->notes["later"][0]["at"], serverNow() + 90);
        EXPECT_EQ(basic().Money, serverNow() + back) << "money isn't a moment and must not move";
        turn(20);
        EXPECT_EQ(win(), 0);
        EXPECT_EQ(ask(SYS_HANGUP, "manualHangup", 100001), 0);
    }
}

TEST_F(SetBack, TheGameDayGoesBackOnlyFromAWrongDate) {
    auto claims = [&] { return (ask(SYS_BASIC, "GetShareReward") == 0) + (ask(SYS_BASIC, "Sign") == 0); };
    ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0);
    ASSERT_EQ(ask(SYS_BASIC, "GetShareReward"), 0);
    basic().SignMask2 = 7;  // the player has made up for so many days that they can't pay for another one
    player->events[COOL_HUNT_TREASURE].Flag[HUNT_LEFT] = 0;
    for (int64_t days : {-1, 1, -2, 2}) {
        turn(days * DAY);
        EXPECT_EQ(claims(), 0) << days;
        EXPECT_EQ(player->events[COOL_HUNT_TREASURE].Flag[HUNT_LEFT], 0) << days;
    }
    turn(-3 * DAY);
    EXPECT_EQ(player->gameDay(), gameDayOf(serverNow()));
    turn(DAY);
    EXPECT_EQ(claims(), 2);
}

// Plays random histories of visits and pauses twice: with a clock that is always right, and with a start under a wrong
// date after each pause. The player must have the same both times. Only prizes may come twice: once under the wrong
// date, and again when they are due.
TEST_F(SetBack, AWrongDateTakesNothingInAnyHistory) {
    using Prizes = std::map<std::string, int>;
    auto live = [this](int seed, bool strikes) {
        int64_t time = 1715745600;
        hostClock.set(double(time));
        server = std::make_unique<Server>();
        player = &server->create({.account = 1, .player = 20000001, .device = "test"});
        basic().RookieStep = 1047;
        player->base->playerName = "主公";
        basic().RoleLV = 60;
        basic().ArenaScore = 16000;
        basic().Card1Count = basic().Card2Count = 400;
        basic().Card1Time = basic().Card2Time = time - DAY;
        player->armies[ArmyType_TopStrength].fightStrenth = 14000;
        player->event(COOL_TOWER_BEST, COOLDOWN_INFI).value() = 200;
        player->event(COOL_EVENT_FREE_VIP2, COOLDOWN_DAY, 30);

        Value history;
        auto note = [&](std::initializer_list<int64_t> events) {
            const int64_t now = serverNow();
            Value all{{"card 1", monthCardDaysLeft(basic().Card1Count, basic().Card1Time, now)},
                      {"card 2", monthCardDaysLeft(basic().Card2Count, basic().Card2Time, now)},
                      {"signed", basic().SignMask1},
                      {"race", basic().DailyMaxMap},
                      {"merit", country_war::War(*server).members[player->id].merit},
                      {"welfare", player->event(COOL_WELFARE_SELF_TIME)->value()}};
            for (int64_t id : events)
                if (const CooldownRecord* event = player->event(id)) all[std::to_string(id)] = event->EndTime;
            for (int64_t id : {TaskID(1), TaskID(4), WelfareID(WELFARE_ARENA)})
                all["task " + std::to_string(id)] = {player->tasks[id].Have, player->tasks[id].Count};
            history.push_back(all);
        };
        std::mt19937 dice{uint32_t(seed)};
        auto oneOf = [&](std::initializer_list<int64_t> all) { return all.begin()[dice() % all.size()]; };
        for (int round = 0; round < 4; ++round) {
            start(time);
            start(time += DAY);
            ask(SYS_BASIC, "Sign");
            ask(SYS_BASIC, "GetMonthCardReward", 1);
            player->event(COOL_EVENT_INFINITE_STAMINA, COOLDOWN_SEC, 7200);
            player->events[COOL_ENDLESSTOWER_FLOOR].Flag[TOWER_CLEARED] = 137;
            basic().DailyMaxMap = basic().MaxMap + 5;
            ask(SYS_BASIC, "joinCountryWar");
            country_war::War war(*server);
            war.members[player->id].merit += 30;
            war.keep();
            countTask(*player, TaskID(4));
            countWelfare(*player, WELFARE_ARENA, 1);
            constexpr int64_t IN_1970 = 300, IN_2020 = 1577836800, IN_2035 = 2051222400;
            const int64_t wrong = oneOf({IN_1970, IN_2020, IN_2035, time - 10 * DAY, time + 8 * HOUR, time + DAY,
                                         time + 3 * DAY, time + 30 * DAY, time + 330 * DAY});
            if (strikes) start(wrong);
            start(time + 1200);
            note({COOL_EVENT_INFINITE_STAMINA, COOL_EVENT_FREE_VIP2});
            start(time += 2 * DAY);
            note({COOL_ARENA_COUNT, COOL_ENDLESSTOWER_FLOOR, COOL_DAILY_SIGN, COOL_WORLD_BOSS_SIGN});
            history.push_back({basic().ArenaScore, basic().ArenaStage});
            history.push_back(player->events[COOL_ENDLESSTOWER_FLOOR].Flag[TOWER_CLEARED]);
            time += oneOf({1, 5, 40, 300}) * DAY;
        }
        start(time + 7 * DAY);  // the season that a wrong date may have ended early is over then
        Prizes prizes;
        for (auto& [id, mail] : player->mails.all()) ++prizes[readSpecialMail(mail.content).title];
        return std::pair(history, prizes);
    };
    for (int seed = 1; seed <= 4; ++seed) {
        SCOPED_TRACE(seed);
        const auto [right, due] = live(seed, false);
        auto [wrong, paid] = live(seed, true);
        EXPECT_EQ(Value::diff(right, wrong), Value::array());
        for (auto& [title, count] : due) EXPECT_GE(paid[title], count) << title;
    }
}

TEST_F(SetBack, SeveralAbsencesUnderAWrongDateTakeNothing) {
    for (int holiday = 0; holiday < 5; ++holiday) turn(14 * DAY);
    basic().Card2Count = 30;
    basic().Card2Time = serverNow() - DAY;
    const int64_t monday = player->events[COOL_ENDLESSTOWER_FLOOR].EndTime;
    auto claimAfter = [&](std::initializer_list<int64_t> changes) {
        for (int64_t days : changes) turn(days * DAY), ask(SYS_BASIC, "GetMonthCardReward", 2);
    };
    claimAfter({12, 10, -22});
    EXPECT_EQ(basic().Card2Count, 28) << "two days were claimed";
    for (int64_t season : {COOL_ENDLESSTOWER_FLOOR, COOL_ARENA_COUNT})
        EXPECT_EQ(player->events[season].EndTime, monday);
    claimAfter({2, 2, -4});
    EXPECT_LT(basic().Card2Count, 28) << "an absence is undone only once";
}

TEST_F(SetBack, ARareVisitorsWrongDateTakesNothing) {
    basic().Card2Count = 100;
    basic().Card2Time = serverNow() - DAY;
    for (int64_t days : {30, 5, 3, 2, 1, 1, -42}) turn(days * DAY), ask(SYS_BASIC, "GetMonthCardReward", 2);
    EXPECT_GT(basic().Card2Count, 80) << "the thirty days";
}

TEST_F(SetBack, TheCountryWarGoesOnAfterWrongDates) {
    auto earnMerit = [this](int64_t merit) {
        ASSERT_EQ(ask(SYS_BASIC, "joinCountryWar"), 0);
        country_war::War war(*server);
        war.members[player->id].merit += merit;
        war.keep();
    };
    auto pass = [this](int64_t days) {
        turn(days * DAY);
        server->catchUpFor(*player);  // notes the world's time, which shows when the clock is set back
    };
    earnMerit(30);
    const int64_t sunday = country_war::War(*server).ends;
    for (const std::vector<int>& changes : {std::vector{30, -30}, {7, 7, -14}, {7, 7, -7, -7}, {2, 20, 4, 40, -66}}) {
        SCOPED_TRACE(Value(changes).dump());
        for (int days : changes) {
            pass(days);
            country_war::warGoesOn(*server);
            EXPECT_EQ(country_war::War(*server).ends, endOfSeason(serverNow()) - 5 * HOUR);
        }
        EXPECT_EQ(country_war::War(*server).members[player->id].merit, 30);
    }
    pass(7);
    earnMerit(5);
    pass(-7);
    country_war::warGoesOn(*server);
    EXPECT_EQ(country_war::War(*server).members[player->id].merit, 35);

    const size_t mails = player->mails.all().size();
    hostClock.set(double(sunday + 1));
    country_war::War{*server};  // settles who gets the prizes, which are sent later
    hostClock.set(double(sunday - 1));
    for (int days = 0; days < 3; ++days, hostClock.advance(DAY)) country_war::warGoesOn(*server);
    EXPECT_EQ(player->mails.all().size(), mails + 1) << "the prize of the week";
}

TEST_F(SetBack, TheDateMayBePutRightToSomeMinutesEarlier) {
    const int64_t bought = serverNow();
    start(bought);
    player->event(COOL_EVENT_BUY_VIP1, COOLDOWN_SEC, 20 * DAY);
    start(bought + 30 * DAY);
    EXPECT_FALSE(player->event(COOL_EVENT_BUY_VIP1));
    start(bought - 120);
    EXPECT_EQ(serverNow(), bought - 120);
    EXPECT_TRUE(player->event(COOL_EVENT_BUY_VIP1));
}

TEST_F(SetBack, ASignInUnderAWrongDateKeepsTheMonth) {
    for (int day = 0; day < 6; ++day, turn(DAY)) ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0);
    const int64_t signedDays = basic().SignMask1;
    turn(30 * DAY);
    ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0);
    turn(-30 * DAY);
    EXPECT_EQ(basic().SignMask1, signedDays);
    EXPECT_EQ(ask(SYS_BASIC, "Sign"), 0);
}

TEST_F(SetBack, MatchThreeSignInsGoOnAfterAWrongDate) {
    Server other({.puzzle = true});
    ServerPlayer& puzzler = other.create({.account = 1, .player = 20000002, .device = "test"});
    auto signs = [&] { return other.actFor(puzzler, SYS_BASIC, "DailyWork", Value::array()).code == 0; };
    for (int day = 0; day < 3; ++day, hostClock.advance(DAY)) EXPECT_TRUE(signs());
    hostClock.advance(20 * DAY);
    EXPECT_TRUE(signs());
    hostClock.advance(-20 * DAY);
    EXPECT_TRUE(signs());
    EXPECT_EQ(std::popcount(uint64_t(puzzle::puzzleValue(puzzler, puzzle::DailyMask))), 4);

    puzzler.basic->MaxMap = 1150;
    int paid = 0;
    for (int64_t hours : {0, 14, -14, 14}) {  // the clock jumps to tomorrow, back, and to tomorrow again
        hostClock.advance(double(hours * HOUR));
        paid += other.actFor(puzzler, SYS_BASIC, "GetVIP0Reward", Value::array()).code == 0;
    }
    EXPECT_EQ(paid, 2);
}

// The parameter is true for a world of the match-3 mode.
struct WrongDate : testing::TestWithParam<bool> {
    static constexpr int64_t PLAYER = 20000001, NOON = 1715745600, DAY = ONE_DAY_SEC;
    static constexpr int64_t IN_1970 = 300, IN_2020 = 1577836800, IN_2030 = 1893456000;
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    const ServerConfig config{.world = folder / "world.db", .puzzle = GetParam()};

    WrongDate() {
        hostClock.set(NOON);
        std::filesystem::create_directories(folder);
    }
    ~WrongDate() override {
        hostClock.release();
        std::filesystem::remove_all(folder);
    }

    // Opens the world and logs the player in. Returns everything that the player and the unions then have.
    Value possessions() {
        Server server(config);
        server.logInFor(*server.player(PLAYER));
        ServerPlayer& player = *server.player(PLAYER);
        player.base->loginTime = player.base->lastLoginTime = player.base->lastLogoutTime = 0;
        player.base->totalOnlineTime = 0;
        Value all{{"unions", server.shared().all()["unions"]}, {"began", server.population.began()}};
        for (Records* unit : player.units) all[unit->name.object] = unit->init();
        return all;
    }
};

TEST_P(WrongDate, TakesNothing) {
    {
        Server server(config);
        ServerPlayer& player = server.create({.account = 1, .player = PLAYER, .device = "test"});
        findUnion(server, 1001);  // the first search for a union founds the unions of the simulated players
        player.basic->Card2Count = 30;
        player.basic->Card2Time = NOON - DAY;
        player.basic->ArenaScore = 1500;
        player.events[COOL_ENDLESSTOWER_FLOOR].Flag[TOWER_CLEARED] = 37;
        player.event(COOL_EVENT_FREE_VIP2, COOLDOWN_DAY, 10);
        player.event(COOL_TWO_SPEEDUP, COOLDOWN_SEC, 7200);
        player.today(COOL_BUY_MONEY).value() = 2;
        sendRewards(player, "奖励", "", {{GOLD, 100}});
        server.actFor(player, SYS_BASIC, GetParam() ? "DailyWork" : "Sign", Value::array());
        server.keep();
    }
    possessions();
    const Value before = possessions();
    for (int64_t wrong : {IN_1970, IN_2020, IN_2030, IN_1970, NOON - 30 * DAY}) {
        hostClock.set(double(wrong));
        EXPECT_EQ(Value::diff(before, possessions()), Value::array()) << wrong;
    }
    hostClock.set(NOON + 600);
    EXPECT_EQ(Value::diff(before, possessions()), Value::array());
    EXPECT_EQ(serverNow(), NOON + 600);
}

TEST_P(WrongDate, IsBelievedAfterADay) {
    Server(config).create({.account = 1, .player = PLAYER, .device = "test"});
    possessions();
    hostClock.set(IN_2030);
    possessions();
    EXPECT_LT(serverNow(), NOON + 600);
    hostClock.advance(double(DAY));
    EXPECT_EQ(serverNow(), IN_2030 + DAY) << "in an open game";
    possessions();
    EXPECT_EQ(serverNow(), IN_2030 + DAY) << "at the next start";
    hostClock.set(NOON + 2 * DAY);
    possessions();
    EXPECT_EQ(serverNow(), NOON + 2 * DAY) << "the right date, though it lies before the last one";
}

INSTANTIATE_TEST_SUITE_P(BothGames, WrongDate, testing::Bool());

}  // namespace
