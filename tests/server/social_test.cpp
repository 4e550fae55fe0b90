// Trials, the world boss, mails, friends and the chat.
#include "modes/campaign/map_record.h"
#include "modes/challenges/world_boss_rules.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "server/answers/friends.h"
#include "server/answers/mails.h"
#include "server/limits.h"
#include "server/player_profile.h"
#include "server_test.h"
#include "social/friend_limits.h"
#include "social/message_record.h"
#include "social/special_mail.h"

TEST_F(ServerTest, TrialsCostAttemptsAndPayTheDrawnMultiplier) {
    auto fight = [&](int64_t id, bool won) {
        const int64_t code = ask(SYS_INSTANCE, "FBreadyGo", id, id % 10);
        if (code != 0) return code;
        const ArmyRecord& line = *player->armies.read(ArmyType_Normal);
        return ask(SYS_INSTANCE, "FBUpload", id, Value{{"finish", won}, {"score", won ? 12.5 : -1.}}, 0,
                   Value::array({line.fightStrenth * 3 + 7, Value::array({1001})}));
    };
    EXPECT_EQ(fight(999, true), 1);
    EXPECT_EQ(fight(100002, true), ERROR_KNOWN) << "the level before it comes first";
    EXPECT_EQ(fight(200001, true), ERROR_KNOWN) << "before stage 90";
    basic().Money = 50 * 9;
    EXPECT_EQ(ask(SYS_INSTANCE, "FBRefresh", 1, 10), 0) << "one draw is free";
    EXPECT_EQ(basic().Money, 0);
    EXPECT_EQ(extra["lastMultiple"].size(), 10u);
    EXPECT_EQ(player->events[COOL_FB1_REWARD_LV].value(), std::llround(extra["maxMultiple"].get<double>() * 100));
    EXPECT_EQ(ask(SYS_INSTANCE, "FBRefresh", 1, 1), 2);

    const int64_t tries = Repository.Instance[100001]->Frequency == 5 ? 10 : 5;
    EXPECT_EQ(fight(100001, false), 0);
    EXPECT_TRUE(extra["rewardsTab"].empty());
    for (int64_t n = 1; n < tries; ++n) ASSERT_EQ(fight(100001, true), 0) << n;
    EXPECT_FALSE(extra["rewardsTab"].empty());
    EXPECT_EQ(extra["bestScore"], 12);
    EXPECT_EQ(fight(100001, true), 3);
    EXPECT_EQ(fight(100002, true), 0) << "a level that was never won costs no attempt";
}

TEST_F(ServerTest, ATrialKeepsItsMultiplierWhenTheGameDayTurns) {
    hostClock.advance(17 * 3600 - 30);  // the clock goes on to half a minute before a new game day
    player->today(COOL_FB1_REWARD_LV).value() = 700;
    ASSERT_EQ(ask(SYS_INSTANCE, "FBreadyGo", 100001, 1), 0);
    const int64_t dropped = extra["dropTable"][0][2], strength = player->armies.read(ArmyType_Normal)->fightStrenth;
    hostClock.advance(60);
    ASSERT_EQ(ask(SYS_INSTANCE, "FBUpload", 100001, Value{{"finish", true}, {"score", 12}}, 0,
                  Value::array({strength * 3 + 7, Value::array({1001})})),
              0);
    EXPECT_EQ(extra["rewardsTab"][0][2], 7 * dropped);
}

TEST_F(ServerTest, ADamageTrialPaysForTheHealthThatItsBossHasLost) {
    player->maps.add({1031});  // opens the town's trials
    // The town's trial is closed on some days, so the clock goes on to the next day on which it is open.
    while (ask(SYS_INSTANCE, "FBreadyGo", 100021, 1) == 4) hostClock.advance(24 * 3600);
    const Value check{player->armies.read(ArmyType_Normal)->fightStrenth * 3 + 7, Value::array({1001})};
    // The health that the boss has left, and the rewards of two kinds: 10 of the first kind for the first half, then 6
    // and 4 of the second kind.
    for (auto [left, first, second] : {std::tuple(1., 0, 0), {.53, 4, 0}, {.48, 10, 0}, {.1, 10, 6}, {0., 10, 10}}) {
        const int64_t hadFirst = player->goodsCount(500001), hadSecond = player->goodsCount(500002);
        ASSERT_EQ(ask(SYS_INSTANCE, "FBreadyGo", 100021, 1), 0);
        ASSERT_EQ(ask(SYS_INSTANCE, "FBUpload", 100021, Value{{"finish", true}, {"bossHPPct", left}}, 0, check), 0);
        EXPECT_EQ(player->goodsCount(500001) - hadFirst, first) << left;
        EXPECT_EQ(player->goodsCount(500002) - hadSecond, second) << left;
    }
}

TEST_F(ServerTest, AllPlayersFightTheSameWorldBoss) {
    player->addGoods(530023, 2);
    const ArmyRecord& line = *player->armies.read(ArmyType_Normal);
    hostClock.advance(4 * 3600);
    EXPECT_EQ(ask(SYS_INSTANCE, "WorldBossReadyGo"), ERROR_KNOWN) << "before stage 300";
    basic().HistoryMaxMap = 100301;
    ASSERT_EQ(ask(SYS_INSTANCE, "WorldBossReadyGo"), 0);
    ASSERT_EQ(ask(SYS_INSTANCE, "WorldBossUpload", Value{{"finish", 2}, {"damage", 300000 * 3 + 7}}, 0,
                  Value::array({line.fightStrenth * 3 + 7, Value::array({1001})})),
              0);
    const Value& boss = extra["data"][1];
    EXPECT_EQ(boss["playerData"]["selfData"]["damage"], 300000);
    EXPECT_EQ(player->event(COOL_WORLD_BOSS)->Flag[BOSS_DAMAGE], 300000) << "the client's red points read the flag";
    EXPECT_EQ(boss["playerData"]["playerData"].size(), 50u);
    EXPECT_GT(boss["bossData"]["WorldBossHP"], 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossReward", 1), 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossReward", 1), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossReward", 2), 0);
    EXPECT_EQ(player->goodsCount(520002), 2) << "the bonus also raises a reward of one piece";
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossDailySign", 1), 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossSevenDaySign"), 0);
    EXPECT_EQ(ask(SYS_INSTANCE, "worldBossSevenDaySign"), ERROR_KNOWN);
    hostClock.advance(7 * 3600);
    EXPECT_EQ(ask(SYS_INSTANCE, "WorldBossReadyGo"), ERROR_KNOWN) << "after 22:00";
    ask(SYS_INSTANCE, "getWorldBossInfo");
    EXPECT_GE(extra[1]["index"], 3);
}

// The second fight begins a minute before the boss leaves. It ends a minute after, or never.
TEST_F(ServerTest, TheWorldBossPrizeWaitsForARunningFight) {
    basic().HistoryMaxMap = 100301;
    const Value check = {player->armies.read(ArmyType_Normal)->fightStrenth * 3 + 7, Value::array({1001})};
    auto begin = [&] {
        player->addGoods(530023, 1);
        ASSERT_EQ(ask(SYS_INSTANCE, "WorldBossReadyGo"), 0);
    };
    auto end = [&](int64_t damage) {
        ASSERT_EQ(ask(SYS_INSTANCE, "WorldBossUpload", Value{{"finish", 2}, {"damage", damage * 3 + 7}}, 0, check), 0);
    };
    auto wait = [&](int seconds) {
        while (seconds-- > 0) hostClock.advance(1), server->catchUpFor(*player);
    };
    for (const bool ends : {true, false}) {
        SCOPED_TRACE(ends);
        hostClock.set(double(GetTimeTran(1, serverNow()) + 34 * 3600));  // the next day at 15:00
        begin(), end(3000);
        hostClock.advance(7 * 3600 - 60);
        const size_t mails = player->mails.all().size();
        begin(), wait(120);
        EXPECT_EQ(player->mails.all().size(), mails);
        if (ends) end(100000000);
        wait(ends ? 10 : 300);
        ASSERT_EQ(player->mails.all().size(), mails + 1);
        const std::string prize = readSpecialMail(player->mails.all().rbegin()->second.content).text;
        EXPECT_EQ(prize.find("排名第1，") != std::string::npos, ends) << prize;
    }
}

TEST_F(ServerTest, MailsPayOnce) {
    sendRewards(*player, "标题", "内容", {{MONEY, 70}, {520001, 3}, {INSTANCE_COIN, 5}});
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", 1, false), 0);
    EXPECT_NE(player->mails[1].open_time, 0);
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", 1, true, 7), 0);
    EXPECT_EQ(extra["clientTag"], 7);
    EXPECT_EQ(basic().Money, 70);
    EXPECT_EQ(player->goodsCount(540009), 5);
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", 1, true, 7), ERROR_INDEX);
    sendRewards(*player, "a", "b", {{GOLD, 1}}), sendRewards(*player, "a", "b", {{GOLD, 2}});
    EXPECT_EQ(ask(SYS_MAIL, "getAllMail", Value{3, 5, 7}), 0);
    EXPECT_EQ(extra["2"], 3);
    EXPECT_EQ(basic().Gold, 3);
    EXPECT_EQ(ask(SYS_MAIL, "delAllMail", Value{1}), 1);

    MailRecord unknown{.money = 30};
    unknown.type = MAIL_TYPE_SYS, unknown.itemId = 7;
    sendMail(*player, unknown);
    EXPECT_EQ(ask(SYS_MAIL, "getAllMail", Value{3, 5, 7}), 0) << "the mail's item is unknown, but its money is paid";
    EXPECT_EQ(basic().Money, 100);

    MailRecord letter;
    letter.type = MAIL_TYPE_SYS2;
    sendMail(*player, letter);
    for (bool isRead : {false, true}) {
        EXPECT_EQ(ask(SYS_MAIL, "getAllMail", Value{3, 5, 7}), 0);
        EXPECT_EQ(player->mails.all().empty(), isRead);
        if (!isRead) ask(SYS_MAIL, "getOneMail", player->mails.all().begin()->first, false);
    }
}

TEST_F(ServerTest, FriendsAcceptAndGiveWithinTheirLimits) {
    player->base->playerName = "信陵君";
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
    gift.type = MAIL_TYPE_STAMINA, gift.sender = id;
    const int64_t uid = sendMail(*player, gift).UID, stamina = basic().Stamina;
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", uid), 0);
    EXPECT_EQ(basic().Stamina, stamina + 2);
    EXPECT_EQ(ask(SYS_SOCIAL, "delFriend", id), 0);
    EXPECT_EQ(ask(SYS_SOCIAL, "delFriend", id), ERROR_INDEX);
}

// All simulated players accept the player's applications for friendship in the same second.
TEST_F(ServerTest, FriendRequestsNeverExceedTheFreePlaces) {
    player->base->playerName = "信陵君";
    constexpr int64_t LORDS = FIRST_SIMULATED_ID, PLACES = SOCIAL_FRIEND_MAX_COUNT;
    for (int64_t lord = 0; lord < PLACES; ++lord)
        ASSERT_EQ(ask(SYS_SOCIAL, "makeFriend", LORDS + lord), SEND_MAKE_SUCC);
    EXPECT_EQ(ask(SYS_SOCIAL, "makeFriend", LORDS + PLACES), IS_YOUR_FRIEND_FULL);
    hostClock.advance(10);
    server->catchUpFor(*player);
    ASSERT_EQ(player->friends.all().size(), size_t(PLACES));
    ASSERT_EQ(ask(SYS_SOCIAL, "delFriend", LORDS), 0);
    EXPECT_EQ(ask(SYS_SOCIAL, "makeFriend", LORDS + PLACES), SEND_MAKE_SUCC);
}

TEST_F(ServerTest, RealPlayersBefriendGiveWriteAndPart) {
    ASSERT_EQ(ask(SYS_PLAYER, "SetPlayerName", "信陵君"), 0);
    ServerPlayer& other = server->standIn();
    auto lastMail = [](const ServerPlayer& of) { return of.mails.all().rbegin()->second; };
    const Value greeting{{"msgContent", "久仰"}, {"relevantId", other.id}};
    EXPECT_EQ(ask(SYS_SOCIAL, "recommandFriend"), 0);
    EXPECT_EQ(extra[0]["FriendName"], "孟尝君");
    EXPECT_EQ(askAs(other, SYS_SOCIAL, "queryPlayer", player->id), 0);
    EXPECT_EQ(extra["PlayerName"], "信陵君");
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToPlayer", greeting), 8) << "no friend yet";

    EXPECT_EQ(ask(SYS_SOCIAL, "makeFriend", other.id), 3);
    EXPECT_EQ(askAs(other, SYS_MAIL, "delOneMail", lastMail(other).UID), 0);
    EXPECT_EQ(ask(SYS_SOCIAL, "makeFriend", other.id), 3);
    EXPECT_EQ(askAs(other, SYS_MAIL, "delAllMail", Value::array({1})), 1);
    EXPECT_EQ(ask(SYS_SOCIAL, "makeIntimate", other.id), 3)
        << "after a refusal the player can ask again, and has to ask";
    EXPECT_FALSE(player->friends.has(other.id));
    EXPECT_EQ(askAs(other, SYS_MAIL, "getOneMail", lastMail(other).UID), 0);
    EXPECT_EQ(player->friends[other.id].FriendName, "孟尝君");
    EXPECT_EQ(other.friends[player->id].FriendName, "信陵君");

    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToPlayer", greeting), 0);
    EXPECT_EQ(other.messages.all().begin()->second.msgType, 51);
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToPlayer", greeting), CHAT_TOO_SOON);
    EXPECT_EQ(ask(SYS_SOCIAL, "sendPower", other.id), 0);
    other.today(COOL_EVENT_RECEIVE_STAMINA).value() = 20;
    EXPECT_EQ(askAs(other, SYS_MAIL, "getOneMail", lastMail(other).UID), 7);
    ASSERT_EQ(other.mails.all().size(), 1u) << "the gift waits for tomorrow";

    other.event(COOL_HUNT_TREASURE)->Flag[HUNT_LEFT] = 1;
    ASSERT_EQ(askAs(other, SYS_BASIC, "startHuntTreasure"), 0);
    ASSERT_EQ(askAs(other, SYS_BASIC, "requestHelpHuntTreasure", player->id), 0);
    EXPECT_EQ(ask(SYS_MAIL, "getOneMail", lastMail(*player).UID), 0);
    EXPECT_EQ(other.events[COOL_HUNT_ASSIST].value(), player->id);

    EXPECT_EQ(ask(SYS_SOCIAL, "delFriend", other.id), 0);
    EXPECT_TRUE(other.friends.all().empty());
    ASSERT_EQ(other.mails.all().size(), 1u);
    EXPECT_EQ(lastMail(other).type, 6);
}

TEST_F(ServerTest, AnApplicationWaitsWhileEitherListIsFull) {
    ServerPlayer& other = server->standIn();
    ASSERT_EQ(askAs(other, SYS_SOCIAL, "makeFriend", player->id), 3);
    for (ServerPlayer* full : {&other, player}) {
        for (int place = 0; place < 50; ++place) becomeFriends(*server, *full, FIRST_SIMULATED_ID + place);
        EXPECT_EQ(ask(SYS_MAIL, "getOneMail", 1), full == player ? 11 : 15);
        EXPECT_TRUE(player->mails.has(1));
    }
}

TEST_F(ServerTest, SimulatedPlayersDoNotRepeatTheirLastTwentyLines) {
    std::vector<std::string> lines;
    for (int visit = 0; visit < 12; ++visit, hostClock.advance(3600)) {
        ASSERT_EQ(ask(SYS_MESSAGESMGR, "getRecentMsgs"), 0);
        const Value& kept = server->shared()["worldChat"];
        for (size_t n = kept.size() - 6; n < kept.size(); ++n) lines.push_back(kept[n]["msgContent"]);
    }
    for (size_t n = 0; n + 20 <= lines.size(); ++n) EXPECT_EQ(std::set(&lines[n], &lines[n] + 20).size(), 20u) << n;
}

TEST_F(ServerTest, StrangersDoNotFillAMailbox) {
    for (int64_t stranger = 1; stranger <= 60; ++stranger) sendMailFrom({.id = stranger}, *player, MAIL_TYPE_FRIEND);
    ASSERT_EQ(player->mails.all().size(), MOST_APPLICATIONS);
    EXPECT_EQ(player->mails.all().begin()->second.sender, 11);
}

TEST_F(ServerTest, ChatRefusesWhatIsNoText) {
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", ""}}), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "你好"}, {"relevantId", 0}}), 0);
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "你好"}, {"relevantId", 0}}), CHAT_TOO_SOON)
        << "only one line in five seconds";
    hostClock.advance(5);
    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "😀"}}), ERROR_KNOWN);
    EXPECT_EQ(server->shared()["worldChat"].size(), 1u);
}

TEST_F(ServerTest, PlayersGetANameBeforeOthersSeeThem) {
    player->maps.add({1022});
    for (const std::string name : {"", "信陵君"}) {
        player->base->playerName = name, basic().Gold = 10000;
        EXPECT_EQ(ask(SYS_BASIC, "createUnion", "云梦", 1) == 0, !name.empty());
        EXPECT_EQ(ask(SYS_BASIC, "joinCountryWar") == 0, !name.empty());
        EXPECT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9000, 1) == 0, !name.empty());
        EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "你好"}}) == 0, !name.empty());
        ASSERT_EQ(ask(SYS_CARD, "StarUp", player->addCard(50400025).UUID), 0);
        EXPECT_EQ(server->shared()["systemChat"].empty(), name.empty()) << "a raised hero is news";
    }
}
