// Checks what members of a union (a players' guild) get to know by themselves: other members' chat messages, their own
// removal, and changes that others make while a union window is open.
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "runtime/game_clock.h"
#include "server/server.h"
#include "server/unions.h"
#include "social/chat_store.h"
#include "social/mail_mgr.h"
#include "tests/game_test.h"

namespace {

struct UnionMemberTest : GameTest {
    UnionMemberTest() {
        enterGame();
        give("mBasicInfo", "RoleLV", 30);
        for (const KeptUnion& one : allUnions(*game.server))
            if (basic().unionID == 0 && one.limitType == 0) GetBasicInfo().request("joinUnion", one.id), pass(.2);
        EXPECT_NE(basic().unionID, 0);
    }
};

TEST_F(UnionMemberTest, SimulatedMembersTalk) {
    auto heard = [] {
        return std::ranges::any_of(getChatMsgTableByMode(ChatModeInfo.at(ChatModeMini)),
                                   [](auto& message) { return message->mode == ChatMsgModeUnion; });
    };
    EXPECT_TRUE(until(heard, 900));
}

TEST_F(UnionMemberTest, ARemovedMemberIsToldWhyTheWindowsClose) {
    tap("SMGui01_01");
    tap("SMGui10_02");
    pass(3);
    EXPECT_TRUE(sees("退出军团")) << "the main screen's menu leads to the player's union: " << screen();
    give("mBasicInfo", "unionID", 0);
    until("主公已不在军团中", 1);
}

TEST_F(UnionMemberTest, NothingIsAskedForWhatHasReachedItsLimit) {
    KeptUnion own = *findUnion(*game.server, basic().unionID);
    own.level = topUnionLevel();
    storeUnion(*game.server, own);
    game.server->keep();
    give("mBasicInfo", "Gold", DONATIONS_A_DAY * donationOf(DONATE_DIAMONDS).price);
    for (int64_t n = 0; n < DONATIONS_A_DAY; ++n) GetBasicInfo().request("unionExp", int(DONATE_DIAMONDS)), pass(.5);
    ASSERT_EQ(basic().Gold, 0);
    open("MyUnionLayer_init");
    until("已满级", 2);
    tap("建设");
    EXPECT_FALSE(sees("提升军团等级"));
    tap("前往捐献");
    tap("donate2");
    EXPECT_TRUE(sees("今日捐献次数已达上限")) << screen();
    EXPECT_FALSE(sees("请前往充值"));
}

TEST_F(GameTest, TheListOfUnionsClosesOnceThePlayerHasJoinedOne) {
    enterGame();
    give("mBasicInfo", "RoleLV", 30);
    open("UnionLayer_init");
    until("申请", 2);
    for (const KeptUnion& one : allUnions(*game.server))
        if (basic().unionID == 0 && one.limitType == UNION_OPEN) GetBasicInfo().request("joinUnion", one.id), pass(.2);
    until("您成功加入该军团~", 1);
    EXPECT_FALSE(sees("申请"));
}

// In the town's search, the button of a union that the player has applied to is disabled.
TEST_F(GameTest, ASearchedUnionCanOnlyBeAskedOnceADay) {
    enterGame();
    game.server->standIn().basic->Gold = UNION_PRICE;
    game.server->keep();
    ASSERT_EQ(other(SYS_BASIC, "createUnion", {"桃园", 1}), 0);
    open("unionScene_init");
    tap("查找军团");
    tap("idField");
    driver.type(std::to_string(game.server->standIn().basic.read().unionID));
    tap("QVMenu47_36");
    until("桃园", 2);
    tap("QVMenu47_50");
    until("申请已发送", 2);
    pass(3);
    EXPECT_FALSE(director().scene()->child<Button>("join")->enabled);
}

TEST_F(GameTest, AllApplicantsAreRefusedOnlyAfterAQuestion) {
    enterGame();
    give("mBasicInfo", "Gold", UNION_PRICE);
    GetBasicInfo().request("createUnion", "桃园", 1);
    pass(.5);
    ASSERT_EQ(other(SYS_BASIC, "joinUnion", {basic().unionID}), 0);
    auto waits = [this] { return findUnion(*game.server, basic().unionID)->hasApplied(game.server->standIn().id); };
    open("MyUnionLayer_init");
    tap("申请列表");
    for (const char* answer : {"取消", "确定"}) {
        EXPECT_TRUE(waits());
        tap("全部拒绝");
        tap(answer);
        pass(.5);
    }
    EXPECT_FALSE(waits());
}

TEST_F(GameTest, HeroesFinishTheirPracticeInASmallerUnion) {
    enterGame();
    give("mBasicInfo", "RoleLV", 30);
    give("mBasicInfo", "Gold", UNION_PRICE);
    GetBasicInfo().request("createUnion", "桃园", 1);
    pass(.5);
    open("unionScene_init");
    until("桃园", 2);
    tap("QVMapbg2_09");
    until("军团3级开启", 1);
    give("mCardMgr", "PracticingIndex", 1, 1001);
    give("mCardMgr", "Practicing", gameTime() - 1, 1001);
    pass(1.5);
    tap("QVMapbg2_09");
    pass(.5);
    tap("collect1");
    pass(1);
    EXPECT_EQ(GetCardMgr().getUnit(1001)->Practicing, 0);
    driver.back();
    tap("deploy1");
    until("军团3级开启", 1);
}

TEST_F(GameTest, OpenUnionWindowsShowWhatOtherMembersDo) {
    enterGame();
    give("mBasicInfo", "RoleLV", 30);
    ServerPlayer& leader = game.server->standIn();
    leader.basic->Gold = UNION_PRICE;
    game.server->keep();
    ASSERT_EQ(other(SYS_BASIC, "createUnion", {"桃园", 1}), 0);
    KeptUnion founded = *findUnion(*game.server, leader.basic.read().unionID);
    founded.level = UNION_REWARDS_LEVEL, founded.supplies = 10000;
    storeUnion(*game.server, founded);
    game.server->keep();

    GetBasicInfo().request("joinUnion", founded.id);
    pass(.5);
    ASSERT_EQ(other(SYS_BASIC, "unionInfo", {0, 1, 10}), 0);
    ASSERT_EQ(other(SYS_BASIC, "unionReviewed", {1, true}), 0);
    until("您申请的军团接纳了您~", 1);
    EXPECT_EQ(GetMailMgr().units.size(), 1u) << "the news also comes by mail, for a player who was away";

    open("MyUnionLayer_init");
    pass(1);  // waits until the client knows the player's rank in the union
    EXPECT_FALSE(sees("申请列表"));
    give("mBasicInfo", "unionPost", int(UNION_DEPUTY));
    until("申请列表", 1);
    // While the player's connection is broken, the server tells only the other members of a change.
    game.server->dropConnections();
    ASSERT_EQ(other(SYS_BASIC, "notice", {"今晚八点打国战"}), 0);
    takeChangedUnions(*game.server);
    until("今晚八点打国战", 10);
    driver.back();

    open("showRedPackets");
    EXPECT_FALSE(sees("剩余2/2个"));
    ASSERT_EQ(other(SYS_BASIC, "offerUnionRed", {2}), 0);
    until("剩余2/2个", 2);
    driver.back();

    // The window of the union's dice doesn't redraw while the dice are rolling, even if news of the union arrives.
    open("showLuckyDice");
    tap("摇骰子");
    pass(.5);
    ASSERT_EQ(other(SYS_BASIC, "offerUnionRed", {1}), 0);
    pass(1);
    EXPECT_FALSE(sees("免费5次"));
    until("免费5次", 6);

    // A tap that comes as soon as the dice lie still doesn't roll them again.
    driver.touch(director().scene()->child("again")->boundsInScene().centre());
    pass(6);
    EXPECT_TRUE(sees("免费5次"));
}

}  // namespace
