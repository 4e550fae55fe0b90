// Trials, the world boss, mails, friends and the chat.
#include "server/answers/friends.h"
#include "server/answers/mails.h"
#include "server_test.h"

TEST_F(ServerTest, TrialsTakeTriesAndPayTheDrawnMultiple) {
    auto fight = [&](int64_t id, bool won) {
        const int64_t code = ask(SYS_INSTANCE, "FBreadyGo", id, id % 10);
        if (code != 0) return code;
        const ArmyRecord& line = *player->armies.read(ArmyType_Normal);
        return ask(SYS_INSTANCE, "FBUpload", id, Value{{"finish", won}, {"score", won ? 12.5 : -1.}}, 0,
                   Value::array({line.fightStrenth * 3 + 7, Value::array({1001})}));
    };
    EXPECT_EQ(fight(999, true), 1);
    EXPECT_EQ(fight(100002, true), ERROR_KNOWN) << "the level before it comes first";
    basic().Money = 50 * 9;
    EXPECT_EQ(ask(SYS_INSTANCE, "FBRefresh", 1, 10), 0) << "one draw is free";
    EXPECT_EQ(basic().Money, 0);
    EXPECT_EQ(extra["lastMultiple"].size(), 10u);
    EXPECT_EQ(player->events[COOL_FB1_REWARD_LV].Flag[0], std::llround(extra["maxMultiple"].get<double>() * 100));
    EXPECT_EQ(ask(SYS_INSTANCE, "FBRefresh", 1, 1), 2);

    const int64_t tries = Repository.Instance[100001]->Frequency == 5 ? 10 : 5;
    EXPECT_EQ(fight(100001, false), 0);
    EXPECT_TRUE(extra["rewardsTab"].empty());
    for (int64_t n = 1; n < tries; ++n) ASSERT_EQ(fight(100001, true), 0) << n;
    EXPECT_FALSE(extra["rewardsTab"].empty());
    EXPECT_EQ(extra["bestScore"], 12);
    EXPECT_EQ(fight(100001, true), 3);
    EXPECT_EQ(fight(100002, true), 0) << "a level never won needs no try";
}

TEST_F(ServerTest, AllWearTheWorldBossDown) {
    player->addGoods(530023, 2);
    const ArmyRecord& line = *player->armies.read(ArmyType_Normal);
    hostClock.advance(4 * 3600);
    ASSERT_EQ(ask(SYS_INSTANCE, "WorldBossReadyGo"), 0);
    ASSERT_EQ(ask(SYS_INSTANCE, "WorldBossUpload", Value{{"finish", 2}, {"damage", 30000 * 3 + 7}}, 0,
                  Value::array({line.fightStrenth * 3 + 7, Value::array({1001})})),
              0);
    const Value& boss = extra["data"][1];
    EXPECT_EQ(boss["playerData"]["selfData"]["damage"], 30000);
    EXPECT_EQ(boss["playerData"]["playerData"].size(), 50u);
    EXPECT_GT(boss["bossData"]["WorldBossHP"], 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossReward", 1), 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossReward", 1), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossDailySign", 1), 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossSevenDaySign"), 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossSevenDaySign"), ERROR_KNOWN);
    hostClock.advance(7 * 3600);
    EXPECT_EQ(ask(SYS_INSTANCE, "WorldBossReadyGo"), ERROR_KNOWN) << "after 22:00";
    ask(SYS_INSTANCE, "getWorldBossInfo");
    EXPECT_GE(extra[1]["index"], 3);
}

TEST_F(ServerTest, MailsPayOnce) {
    sendRewards(*player, "标题", "内容", {{"money", 0, 70}, {"goods", 520001, 3}, {"instanceCoin", 0, 5}});
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", 1, false), 0);
    EXPECT_NE(player->mails[1].open_time, 0);
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", 1, true, 7), 0);
    EXPECT_EQ(extra["clientTag"], 7);
    EXPECT_EQ(basic().Money, 70);
    EXPECT_EQ(player->goodsCount(540009), 5);
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", 1, true, 7), ERROR_INDEX);
    sendRewards(*player, "a", "b", {{"gold", 0, 1}}), sendRewards(*player, "a", "b", {{"gold", 0, 2}});
    EXPECT_EQ(ask(SYS_MAIL, "getAllMail", Value{3, 5, 7}), 0);
    EXPECT_EQ(extra["2"], 3);
    EXPECT_EQ(basic().Gold, 3);
    EXPECT_EQ(ask(SYS_MAIL, "delAllMail", Value{1}), 1);
}

TEST_F(ServerTest, FriendsAcceptAndGiveWithinTheirLimits) {
    EXPECT_EQ(ask(SYS_SOCIAL, "recommandFriend"), 0);
    const int64_t id = extra[0]["FriendId"];
    EXPECT_EQ(ask(SYS_SOCIAL, "makeFriend", id, 2, 1), 3);
    EXPECT_EQ(extra, (Value{{"mode", 2}, {"tag", 1}}));
    EXPECT_EQ(ask(SYS_SOCIAL, "makeFriend", id, 2, 1), 14);
    ASSERT_EQ(becomeFriends(*server, *player, id), 0);
    EXPECT_EQ(ask(SYS_SOCIAL, "makeFriend", id, 2, 1), 5);
    EXPECT_EQ(ask(SYS_SOCIAL, "sendPower", id, 1), 0);
    EXPECT_EQ(ask(SYS_SOCIAL, "sendPower", id, 1), 6);
    EXPECT_EQ(ask(SYS_SOCIAL, "getFriendDetails", id, 3), 0);
    EXPECT_FALSE(extra["playerInfo"]["3"].empty());
    MailRecord gift;
    gift.type = MAIL_GIFT, gift.sender = id;
    const int64_t uid = sendMail(*player, gift).UID, stamina = basic().Stamina;
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", uid), 0);
    EXPECT_EQ(basic().Stamina, stamina + 2);
    EXPECT_EQ(ask(SYS_SOCIAL, "delFriend", id), 0);
    EXPECT_EQ(ask(SYS_SOCIAL, "delFriend", id), ERROR_INDEX);
}

TEST_F(ServerTest, ChatRefusesWhatIsNoText) {
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", ""}}), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "你好"}, {"relevantId", 0}}), 0);
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "你好"}, {"relevantId", 0}}), ERROR_KNOWN)
        << "one in five seconds";
    hostClock.advance(5);
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "😀"}}), ERROR_KNOWN);
    EXPECT_EQ(server->shared()["worldChat"].size(), 1u);
}
