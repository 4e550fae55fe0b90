// A device's clock that is set back.
#include "heroes/card_record.h"
#include "modes/campaign/stage_run.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "tests/server/server_test.h"

namespace {

struct SetBack : ServerTest {
    static constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
    int64_t win() { return ask(SYS_MAP, "upload", Value{{"wayPoint", basic().MaxMap + 1}, {"finish", true}}); }
    void turn(int64_t seconds) {
        hostClock.advance(double(seconds));
        ask(SYS_BASIC, "checkNet");
    }
};

TEST_F(SetBack, PlayGoesOnAndTimersKeepWhatTheyHadLeft) {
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
        EXPECT_EQ(basic().Money, serverNow() + back) << "an amount is no moment";
        turn(20);
        EXPECT_EQ(win(), 0);
        EXPECT_EQ(ask(SYS_HANGUP, "manualHangup", 100001), 0);
    }
}

TEST_F(SetBack, TheDayTurnsOnlyForwardsUnlessItWasAWrongDate) {
    auto claims = [&] { return (ask(SYS_BASIC, "GetShareReward") == 0) + (ask(SYS_BASIC, "Sign") == 0); };
    ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0);
    ASSERT_EQ(ask(SYS_BASIC, "GetShareReward"), 0);
    basic().SignMask2 = 7;  // another make-up day costs more than he will have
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

}  // namespace
