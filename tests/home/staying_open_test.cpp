// Tests a game that stays open: over the turn of a day, for weeks, and while its device sleeps.
#include <SDL.h>
#include <unistd.h>

#include <fstream>

#include "battle/stage_run.h"
#include "engine/atlas.h"
#include "engine/director.h"
#include "engine/painter.h"
#include "engine/widgets.h"
#include "home/mine/mine_requests.h"
#include "host/clock.h"
#include "items/package_mgr.h"
#include "login/reconnect.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "tests/puzzle/puzzle_game_test.h"

namespace {

constexpr int64_t NIGHT = 8 * 3600;

class StayingOpen : public PuzzleGameTest {
protected:
    // Begins a new day on the client before the server does, as may happen if their clocks differ. The client has then
    // already deleted the ended events that the server renews.
    void turnDay(const Calendar& moment, double seconds) {
        hostClock.set(double(timeOf(moment)));
        for (auto& [id, event] : std::map(GetCooldownMgr().units)) valueOfEvent(id);
        pass(seconds);
        for (auto& [id, event] : game.server->player(g_client.GetPlayerId())->events.all()) {
            const CooldownRecord* held = GetCooldownMgr().GetCoolDownInfoByID(id);
            if (!event.endedBefore(gameTime())) EXPECT_EQ(held ? storedForm(*held) : Value(), storedForm(event));
        }
    }
};

}  // namespace

TEST_F(StayingOpen, TheTowerBeginsItsNextSeason) {
    enterGame();
    give("mBasicInfo", "HistoryMaxMap", 100301);
    give("mCooldownMgr", "Flag1", 30, COOL_TOWER_BEST);
    open("InstanceLayer_init", HUB_TOWER);
    turnDay({2024, 5, 20, 5}, 2);
    tap("挑   战");
    until("第11层");
    EXPECT_TRUE(sees("布阵")) << screen();
}

TEST_F(StayingOpen, WindowsAboutAnEndedChallengeClose) {
    enterGame();
    give("mBasicInfo", "HistoryMaxMap", 100301);
    open("SMGui0515_05");
    EXPECT_TRUE(sees("伤害奖励") && sees("深渊魔王"));
    turnDay({2024, 5, 16, 12}, 2);
    EXPECT_FALSE(sees("伤害奖励") || sees("深渊魔王")) << screen();
    give("mCooldownMgr", "Flag1", 7, COOL_ENDLESSTOWER_FLOOR);
    open("showTowerView");
    EXPECT_TRUE(sees("第8层"));
    turnDay({2024, 5, 20, 5}, 2);
    EXPECT_FALSE(sees("第8层")) << screen();
}

TEST_F(StayingOpen, NobodyPaysForFightsThatTheNewDayBringsAnyway) {
    enterGame();
    give("mBasicInfo", "Recharge", 1000000);
    give("mBasicInfo", "Gold", 1000);
    give("mMapMgr", "honorPve", 3, 1036);
    int64_t day = 16;
    auto useUp = [&](int64_t count, int64_t used) {
        give("mCooldownMgr", "EndTime", timeOf({2024, 5, day, 5}), count);
        give("mCooldownMgr", "Flag1", used, count);
    };
    auto confirmNextDay = [&] {
        turnDay({2024, 5, day++, 5}, 2);
        tap("确定");
        until("今日次数尚未用完，无需重置", 1);
    };
    useUp(joinedId(COOL_NORMAL_MAP, 200101), 3);
    open("gui22Init", 200101);
    tap("重置");
    confirmNextDay();

    useUp(COOL_PVP_COUNT, 5);
    open("gui42Init");
    until("换一批");
    tap("QVMenu42_20", 4);
    confirmNextDay();
}

TEST_F(StayingOpen, NobodyPaysToFightABossWhoHasLeft) {
    enterGame();
    give("mBasicInfo", "HistoryMaxMap", 100301);
    give("mBasicInfo", "Gold", 1000);
    open("SMGui0515Init");
    tap("挑   战");
    until("您是否要购买", 1);
    turnDay({2024, 5, 15, 22}, 1);
    tap("确定");
    until("开放时间为每日12点到22点", 1);
    EXPECT_EQ(basic().Gold, 1000);
}

TEST_F(StayingOpen, TheMatchThreeMapHasTheNextDaysMissionAndFreePlays) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1045);
    turnDay({2024, 5, 16, 0}, 62);
    EXPECT_TRUE(valueOfEvent(COOL_EVENT_DAY_MISSION)) << screen();
    open("gui31_init");
    EXPECT_TRUE(sees("今日免费3次")) << screen();
}

TEST_F(StayingOpen, AfterADevicesSleepTheScreenIsTheSameAndTheNightIsPaid) {
    enterGame();
    pass(60);
    const int64_t stage = basic().MaxMap;
    tap("SMGui0103_01");
    OnEnterBackground();
    hostClock.advance(NIGHT);
    deviceHasSlept(NIGHT);
    OnEnterForeground();
    pass(5);
    EXPECT_TRUE(sees("主公信息") && !sees("您已离开游戏太久")) << screen();
    tap("SMGui07_02");
    until("离线收益", 2);
    EXPECT_GT(basic().MaxMap, stage);
}

TEST_F(StayingOpen, PicturesThatTheGraphicsDriverLosesInADevicesSleepAreDrawnAgain) {
    enterGame();
    auto picture = [] {
        const std::string file = testing::TempDir() + "slept" + std::to_string(getpid()) + ".png";
        EXPECT_TRUE(Screen::capture(file));
        std::ifstream content(file, std::ios::binary);
        remove(file.c_str());
        return std::string(std::istreambuf_iterator(content), {});
    };
    const std::string before = picture();
    const Region white = *atlas().find("white");
    const std::vector<uint32_t> lost(size_t(white.textureW) * size_t(white.textureH));
    SDL_UpdateTexture(white.texture, nullptr, lost.data(), white.textureW * int(sizeof lost[0]));
    EXPECT_FALSE(picture() == before);
    deviceHasSlept(NIGHT);
    EXPECT_TRUE(picture() == before);
}

TEST_F(StayingOpen, TheGamesTimeRecoversWhenTheDevicesClockIsSet) {
    enterGame();
    for (int64_t change : {ONE_DAY_SEC, -ONE_DAY_SEC}) {
        setServerTime(gameTime() + change);
        change > 0 ? deviceHasSlept(change) : clockHasChanged();
        pass(1);
        EXPECT_NEAR(double(gameTime()), hostClock.now(), 1);
    }
}

TEST_F(StayingOpen, ANightWithAHiddenWindowIsReportedAfterTheNewLogin) {
    enterGame();
    pass(60);
    open("gui01_init");
    OnEnterBackground();
    pass(1);
    hostClock.advance(NIGHT);
    OnEnterForeground();
    pass(1);
    tap("确定");
    until("开始游戏");
    tap("开始游戏");
    until("离线收益");
}

// If the connection is lost while the game goes on, the server takes the player for absent, and computes by itself
// which stages the heroes win. Only later it hears of their real victories.
TEST_F(StayingOpen, VictoriesWithoutAConnectionCount) {
    enterGame();
    give("mCardMgr", "Level", 700, 1001);
    pass(20);
    game.server->stop();
    const int& stage = gStageRun.lock()->world->currRound;
    ASSERT_TRUE(until([&] { return stage == 20; }, 600));
    game.server->start();
    until("离线收益", 60);
    pass(1);
    EXPECT_GE(stage, 20);
    EXPECT_EQ(basic().MaxMap, STAGE_KEY + stage);
}

// During the night, the game itself goes on asking for the mine's output.
TEST_F(StayingOpen, ANightInTheTownIsPaidLikeAnAbsence) {
    enterGame();
    pass(60);
    give("mBasicInfo", "HistoryMaxMap", 100301);
    open("gui01_init");
    give("mCardMgr", "TempLevel", 1000, 1001);
    give("mBasicInfo", "MaxMap", 100301);
    ServerPlayer& player = *game.server->player(game.server->lastPlayer());
    while (player.freeItemPlaces() > 1) player.addItem(10014102, 0);
    game.server->keep();
    const int64_t money = basic().Money;
    const auto before = GetPackageMgr().units;
    for (int night = 1; night <= 2; ++night) {
        for (int64_t passed = 0; passed < NIGHT; passed += 900) hostClock.advance(900), autoGetMine();
        for (int minutes = 0; minutes < 30; minutes += 5)
            hostClock.advance(300), GetBasicInfo().JustCheckNet(), pass(1);
    }
    EXPECT_FALSE(sees("是否前往分解")) << "the report of the night tells the player already";
    tap("行军");
    until("离线收益");
    EXPECT_TRUE(sees("16小时")) << screen();
    EXPECT_TRUE(sees(std::to_string(basic().Money - money))) << screen();
    auto goods = std::dynamic_pointer_cast<TableView>(director().scene()->find("goods"));
    int place = 0;
    for (auto& [id, held] : GetPackageMgr().units) {
        const int64_t found = held.Count - (before.contains(id) ? before.at(id).Count : 0);
        if (found == 0 || !goods->shown(++place)) continue;
        auto plate = std::dynamic_pointer_cast<Plate>(goods->shown(place)->find("plate"));
        EXPECT_EQ(plate->find("count")->words(), std::to_string(found)) << id;
    }
    EXPECT_GT(place, 2);
}
