// Tests stamina and skill points, which grow with time.
#include "host/clock.h"
#include "host/notifications.h"
#include "profile/notification_ids.h"
#include "puzzle/puzzle_player.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "server/request.h"
#include "server/server.h"
#include "tests/game_test.h"
#include "tests/server/server_test.h"

namespace {

TEST(Stamina, GrowsByAPointEveryFiveMinutesUpToItsCap) {
    struct Case {
        int64_t stored, since, time, stamina, lastPoint, sinceAfter;
    };
    for (auto& c : std::vector<Case>{{10, 1000, 1899, 12, 1600, 1000},  // 899 seconds bring two points of stamina
                                     {28, 1000, 2000, 30, 2000, 1400},  // stamina reaches its cap
                                     {35, 1000, 2000, 35, 2000, 2000},  // stamina above the cap stays
                                     {5, 1010, 1000, 4, 710, 1010},     // the last gain's time lies in the future
                                     {5, 1300, 1000, 3, 700, 1300}}) {
        basicInfo info;
        info.unit.Stamina = c.stored;
        info.unit.StaminaUpTime = c.since;
        auto now = info.RefreshStamina(c.time);
        EXPECT_EQ(now.stamina, c.stamina) << c.stored;
        EXPECT_EQ(now.lastPoint, c.lastPoint) << c.stored;
        EXPECT_EQ(info.unit.StaminaUpTime, c.sinceAfter) << c.stored;
    }
}

TEST(Stamina, KnowsTheWaitForTheNextAndTheLastPoint) {
    basicInfo info;
    info.unit.Stamina = 10;
    info.unit.StaminaUpTime = gameTime() - 899;
    auto now = info.getStaminaAndRemainFullTimeAndNextRemainTime();
    EXPECT_EQ(now.stamina, 12);
    EXPECT_EQ(now.secondsToNext, 1);
    EXPECT_EQ(now.secondsToFull, 5101);
    info.unit.Stamina = 35;
    EXPECT_EQ(info.getStamina().stamina, 35) << "what is above the cap is shown, too";
    info.unit.Stamina = 0;
    info.unit.StaminaUpTime = gameTime() + 400;
    EXPECT_EQ(info.getStamina().stamina, 0);
}

TEST(SkillPoints, GrowUpToTwenty) {
    basicInfo info;
    info.unit.SkillPoint = 18;
    info.unit.SkillLastTime = gameTime() - 700;
    EXPECT_EQ(info.getSkillExp().points, 20);
    EXPECT_EQ(info.getSkillExp().secondsToNext, 200);
    info.unit.SkillPoint = 25;
    EXPECT_EQ(info.getSkillExp().points, 25);
}

struct StaminaTest : GameTest {
    StaminaTest() {
        enterGame();
        give("mBasicInfo", "StaminaUpTime", gameTime());
        give("mBasicInfo", "Stamina", 12);
    }
    basicInfo& info() { return GetBasicInfo(); }
    Value onServer(const char* key) { return game.server->value(g_client.GetPlayerId(), "mBasicInfo", key); }
};

TEST_F(StaminaTest, ARefillCostsThePlatformsPrice) {
    give("mBasicInfo", "PlayerFlag", puzzle::PF_Puzzle);
    const Device own = device();
    for (auto [ios, price] : {std::pair{false, 120}, {true, 140}}) {
        Device played = own;
        played.ios = ios;
        setDevice(played);
        give("mBasicInfo", "Stamina", 12);
        give("mBasicInfo", "Gold", price - 1);
        info().BuyStamina(gameTime());
        EXPECT_EQ(info().getStamina().stamina, 12);
        give("mBasicInfo", "Gold", price);
        info().BuyStamina(gameTime());
        EXPECT_EQ(basic().Gold, 0) << "without waiting for the server";
        EXPECT_EQ(info().getStamina().stamina, basic().MaxStamina);
        pass(0.2);
        EXPECT_EQ(onServer("Gold"), 0);
        EXPECT_EQ(onServer("Stamina"), basic().MaxStamina);
    }
    setDevice(own);
}

TEST_F(StaminaTest, InsideTheBoughtWindowNothingIsSpentOrSold) {
    give("mBasicInfo", "PlayerFlag", puzzle::PF_Puzzle);
    give("mBasicInfo", "Gold", 500);
    game.server->player(game.server->lastPlayer())->notes["paidOrders"]["paid"] = 29;
    info().BuyStaminaInfinite(gameTime());
    EXPECT_EQ(info().IsInInfiniteStamina(gameTime()), 3600);
    EXPECT_TRUE(info().addStamina(-50, gameTime()));
    info().BuyStamina(gameTime());
    EXPECT_EQ(basic().Gold, 500);
    EXPECT_EQ(basic().Stamina, 12);
    pass(0.2);
    EXPECT_EQ(onServer("StaminaBuy"), 1);
    EXPECT_FALSE(info().IsInInfiniteStamina(gameTime() + 3602));
    EXPECT_FALSE(info().addStamina(-50, gameTime()));
}

TEST_F(StaminaTest, AnOldTimerDoesNotWithdrawTheStaminaReminder) {
    auto scheduled = [] { return scheduledNotifications().contains(LOCAL_NOTIFY_STAMINA); };
    auto lacking = [&](int64_t points) {  // sets stamina to `points` below its cap; the next point comes in 8 s
        info().unit.Stamina = basic().MaxStamina - points;
        info().unit.StaminaUpTime = gameTime() - 292;
        info().refreshStaminaAlarmNotify();
    };
    lacking(1);
    lacking(2);
    pass(4);
    EXPECT_TRUE(scheduled());
    lacking(1);
    pass(4);
    EXPECT_FALSE(scheduled()) << "the player is still in the game";
    LuaUserDefault.setBoolForKey("isEnergyOn", false);
    lacking(2);
    EXPECT_FALSE(scheduled());
    LuaUserDefault.resetPath();
    EXPECT_TRUE(GetIsEnergyOn()) << "the switch is this player's own";
}

TEST_F(ServerTest, AGiftOfStaminaComesOnTopOfWhatHasGrown) {
    basic().Stamina = 0;
    basic().StaminaUpTime = serverNow() - 86400;
    Request(*server, *player, SYS_BASIC, "checkNet", Value::array()).reward({STAMINA, 10});
    EXPECT_EQ(basic().Stamina, basic().MaxStamina + 10);
}

}  // namespace
