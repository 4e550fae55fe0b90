// Tests the friends screen, the mailbox, and what the device keeps about other players.
#include "engine/widgets.h"
#include "host/settings.h"
#include "profile/red_points.h"
#include "puzzle/early/early_rules.h"
#include "puzzle/puzzle_player.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "server/answers/friends.h"
#include "server/answers/mails.h"
#include "server/server.h"
#include "server/version_check.h"
#include "social/friend_list.h"
#include "social/mail_mgr.h"
#include "social/sent_applications.h"
#include "social/social_mgr.h"
#include "social/wechat_friend_mgr.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {
class SocialTest : public GameTest {
protected:
    SocialTest() { enterGame(); }
    // Changes the player's records on the server, which sends them to the client.
    void onServer(const std::function<void(Server&, ServerPlayer&)>& change) {
        change(*game.server, *game.server->player(g_client.GetPlayerId()));
        game.server->keep();
        pass(0.1);
    }
    void mailFromPlaces(std::vector<int> places, int64_t type) {
        onServer([&](Server& server, ServerPlayer& player) {
            for (int place : places) sendMailFrom(*server.population.simulated(place), player, type);
        });
    }
    // Taps a button, expects a toast, and waits until it has gone.
    void tapTells(const std::string& button, const std::string& toast) {
        tap(button);
        until(toast, 1);
        pass(2);
    }
};
}  // namespace

TEST_F(SocialTest, ApplicationsAreAcceptedOrRefused) {
    open("FriendLayer_init");
    EXPECT_TRUE(sees("0/50") && sees("快去添加吧"));
    tapTells("一键赠送", "亲，您没有好友可送~");
    tapTells("好友申请", "目前还没有好友申请！");
    tapTells("全部接受", "申请列表是空白的");
    mailFromPlaces({10, 300, 20}, MAIL_TYPE_FRIEND);
    tapTells("接受", "接受好友成功");
    EXPECT_TRUE(GetSocialMgr().getUnit(FIRST_SIMULATED_ID + 300)) << "the strongest stands first";
    tap("全部接受");
    until("目前还没有好友申请！", 1);
    mailFromPlaces({30}, MAIL_TYPE_FRIEND);
    tap("全部拒绝");
    until("目前还没有好友申请！", 1);
    EXPECT_EQ(getFriendsNum(), 3);
}

TEST_F(SocialTest, TheListShowsFriendsAsTheyAreNow) {
    ServerPlayer& other = game.server->standIn();
    onServer([&](Server& server, ServerPlayer& player) { becomeFriends(server, player, other.id); });
    other.base->loginTime -= 2 * 86400;
    other.base->playerName = "田文";
    this->other(SYS_BASIC, "checkNet");  // the friend is online
    for (const char* list : {"FriendLayer_init", "gui40Init"}) {
        open(list);
        EXPECT_TRUE(sees("田文") && sees("1天内")) << list << screen();
    }
}

TEST_F(SocialTest, GiftsBeyondTheDailyLimitWait) {
    onServer([](Server& server, ServerPlayer& player) {
        for (int place : {1, 2, 3}) becomeFriends(server, player, FIRST_SIMULATED_ID + place);
        player.today(COOL_EVENT_RECEIVE_STAMINA).value() = 19;
    });
    mailFromPlaces({1, 2}, MAIL_TYPE_STAMINA);
    EXPECT_EQ(getAllMailCount(), 1);
    open("FriendLayer_init");
    const int64_t stamina = basic().Stamina;
    EXPECT_TRUE(canTakeGift());
    tap("一键收取");
    pass(8);  // waits while the rewards are shown
    EXPECT_EQ(basic().Stamina, stamina + 2);
    EXPECT_FALSE(canTakeGift()) << "a red point would lead to a refusal";
    tapTells("收取", "今天收礼次数已用完");
    EXPECT_EQ(getAllSocialsAndStaminaStatus().front().status, FRIEND_GIFT_WAITS);

    tapTells("一键赠送", "成功向所有好友赠送礼物！");
    tapTells("一键赠送", "已向所有好友送过礼物啦！");
    EXPECT_EQ(getRemainStaminaSendCount().remaining, 17);
}

TEST_F(SocialTest, SentGiftsAreCountedUpToTheDailyLimit) {
    onServer([](Server& server, ServerPlayer& player) {
        for (int place : {1, 2, 3}) becomeFriends(server, player, FIRST_SIMULATED_ID + place);
        player.today(COOL_EVENT_SEND_STAMINA).value() = 18;
    });
    open("FriendLayer_init");
    tapTells("一键赠送", "已送出2份礼物，今天送礼次数已用完");
    tapTells("一键赠送", "今天送礼次数已用完");
}

TEST_F(SocialTest, AFriendWhoRefusesGiftsDoesNotUseThemUp) {
    onServer([](Server& server, ServerPlayer& player) {
        server.standIn().basic->PlayerFlag = puzzle::PF_RefusesPower;
        for (int64_t id : {FIRST_SIMULATED_ID + 1, server.standIn().id}) becomeFriends(server, player, id);
    });
    open("FriendLayer_init");
    tap("一键赠送");
    until("已送出1份礼物", 1);
    EXPECT_FALSE(sees("次数已用完")) << screen();
}

TEST_F(SocialTest, TenFriendsADayCanBeDeleted) {
    onServer([](Server& server, ServerPlayer& player) {
        for (int place : {1, 2}) becomeFriends(server, player, FIRST_SIMULATED_ID + place);
        player.today(COOL_EVENT_DEL_FRIEND).value() = 9;
    });
    open("FriendLayer_init");
    tap("showFriend");
    until("未加入军团", 1);
    tap("删除好友");
    tap("确定");
    until("1/50", 1);
    pass(0.2);
    tap("showFriend");
    until("未加入军团", 1);
    tapTells("删除好友", "今日删除已达到上限");
}

TEST_F(SocialTest, TheSearchTakesOnlyOtherPlayersIds) {
    open("FriendLayer_init");
    tap("添加好友");
    const std::pair<std::string, const char*> cases[] = {
        {"abc", "请输入玩家ID"}, {"20000001", "查找的是自己的ID"}, {"12345", "不存在该玩家！"}, {"80000007", "Lv.1"}};
    for (auto& [typed, seen] : cases) {
        tap("id");
        TextField::current()->text = typed;
        tapTells("查找", seen);
    }
}

TEST_F(SocialTest, TheMailboxListsReadTextsLastAndClaimsAllButNotices) {
    onServer([](Server&, ServerPlayer& player) {
        sendMail(player, {.money = 500, .type = MAIL_TYPE_SYS});
        sendMail(player, {.sender_name = "曹操", .type = MAIL_TYPE_DEL_FRINEND});
        sendRewards(player, "犒赏三军", "请查收", {{GOLD, 30}, {520001, 2}});
    });
    open("MailLayer_init");
    tap("解除好友关系邮件");
    until("玩家曹操与你解除了好友关系", 1);
    tap("SMGui1102_01");
    std::vector<int64_t> order;
    for (auto& mail : getAllMailsWithType({MAIL_TYPE_SYS, MAIL_TYPE_DEL_FRINEND})) order.push_back(mail.UID);
    EXPECT_EQ(order, (std::vector<int64_t>{3, 1, 2}));
    EXPECT_TRUE(GetIsShowRedPoint_YX());

    const int64_t diamonds = basic().Gold;
    tapTells("一键领取", "领取成功");
    EXPECT_EQ(basic().Gold, diamonds + 30);
    EXPECT_FALSE(GetIsShowRedPoint_YX());
    pass(8);  // waits while the rewards are shown
    tapTells("一键领取", "当前没有可领取的邮件");
    tap("解除好友关系邮件");
    until("删除", 1);
    tapTells("删除", "暂时没有邮件");
}

TEST_F(SocialTest, OnlyRewardsMarkTheButtonThatClaimsAll) {
    const auto isMarked = [] { return mGuiMgr.windows.back().node.lock()->child("point")->visible; };
    onServer([](Server&, ServerPlayer& player) {
        sendMail(player, {.sender_name = "曹操", .type = MAIL_TYPE_DEL_FRINEND});
    });
    open("MailLayer_init");
    until("未读1封", 1);
    EXPECT_FALSE(isMarked());
    onServer([](Server&, ServerPlayer& player) { sendRewards(player, "犒赏三军", "请查收", {{GOLD, 30}}); });
    until("未读2封", 1);
    EXPECT_TRUE(isMarked());
    tap("犒赏三军");
    until("请查收", 1);
    tap("SMGui1102_01");
    EXPECT_TRUE(isMarked()) << "the rewards of a mail that was only read can still be claimed";
}

TEST_F(SocialTest, AMailThatTheServerNoLongerHasIsRemovedWithAMessage) {
    GetMailMgr().addUnit({.UID = 77, .title = "旧信", .type = MAIL_TYPE_SYS});
    open("MailLayer_init");
    tapTells("旧信", "该邮件已经不存在！");
    EXPECT_FALSE(sees("旧信"));
}

TEST_F(SocialTest, SentApplicationsAreRememberedForTheirDay) {
    // Applications that were sent on 2024-05-15 at 04:59 and 05:00 in UTC+8, and a damaged end.
    LuaUserDefault.setStringForKey("AddFriendInfo", "0000000511715720340,0000000611715720400,0000000711715720400,0000");
    EXPECT_EQ(getAddFriendInfo(5).time, 1715720340);
    setAddFriendInfo(6, 2);
    setAddFriendInfo(123456789, 1);
    delAddFriendInfo();
    EXPECT_EQ(LuaUserDefault.getStringForKey("AddFriendInfo"),
              "000000062" + std::to_string(gameTime()) + ",0000000711715720400,");
    EXPECT_EQ(getAddFriendInfo(5).state, 0);
}

TEST_F(SocialTest, OutsideProfilesAreFetchedForFriendsAndKeptInPages) {
    game.server->web.publish("/face", "a picture");
    settings().set("PortraitHosts", {game.server->web.url()});
    const int64_t him = game.server->standIn().id;
    game.server->standIn().notes["profile"] = {
        {"nickname", "田文"}, {"headimgurl", game.server->web.url() + "/face"}, {"headmd5", "1"}};
    game.server->keep();
    for (int64_t id = 1; id <= 199; ++id) weChatFriendMgr::current().addAllWechatUnit({.FriendId = id});
    onServer([&](Server& server, ServerPlayer& player) { becomeFriends(server, player, him); });
    pass(0.5);

    weChatFriendMgr later;
    later.onLoaded();
    ASSERT_EQ(later.AllWechatCache.size(), 2u) << "the player's own profile and 199 others fill the first page";
    const auto [nickname, portrait] = later.getWeChatInfo(him);
    EXPECT_EQ(nickname, "田文");
    EXPECT_TRUE(portrait.ends_with("WeChatHead/1_20000002.jpg")) << portrait;

    std::filesystem::remove(portrait);
    EXPECT_EQ(weChatFriendMgr::current().getWeChatInfo(him).headfile, "");
    pass(0.1);
    EXPECT_EQ(weChatFriendMgr::current().getWeChatInfo(him).headfile, portrait) << "fetched again";

    std::filesystem::remove(portrait);
    settings().remove("PortraitHosts");
    weChatFriendMgr::current().getWeChatInfo(him);
    pass(0.1);
    EXPECT_FALSE(std::filesystem::exists(portrait)) << "portraits come only from addresses that the settings allow";
}

TEST(AnotherServer, DecidesWhetherTheCardGameOrTheMatchThreeModeIsPlayed) {
    for (bool puzzle : {true, false}) {
        const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
        Server elsewhere({.puzzle = puzzle});
        ASSERT_TRUE(elsewhere.start());
        std::set<int64_t> players;
        for (bool asked : {true, false}) {
            Game game({.data = folder.string(), .server = elsewhere.web.url(), .time = 1715745600, .puzzle = asked});
            Driver driver(game);
            ASSERT_TRUE(driver.until("开始游戏") && driver.tap("开始游戏"));
            for (int n = 0; n < 100 && !g_client.IsInGame(); ++n) driver.pass(.1);
            players.insert(elsewhere.lastPlayer());
            EXPECT_EQ(puzzle::isPuzzlePlayer(GetBasicInfo().unit), puzzle);
        }
        EXPECT_EQ(players.size(), 1u) << "the player stays the same, whichever game was asked for";
        std::filesystem::remove_all(folder);
    }
}

TEST(AnotherServer, RestartsAGameThatBeganInTheOtherMode) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    {
        Server elsewhere({.puzzle = true});
        ASSERT_TRUE(elsewhere.start());
        elsewhere.web.withdraw(VERSION_CHECK_PATH);
        Game game({.data = folder.string(), .server = elsewhere.web.url(), .time = 1715745600});
        publishVersionCheck(elsewhere, {{"puzzle", true}});
        Driver driver(game);
        EXPECT_TRUE(driver.until("重新进入游戏")) << "the game started before it could ask the server";
        game.reopen(1);
        ASSERT_TRUE(driver.until("开始游戏") && driver.tap("开始游戏"));
        driver.pass(5);
        EXPECT_TRUE(puzzle::isPuzzlePlayer(GetBasicInfo().unit));
        publishVersionCheck(elsewhere, {{"puzzle", false}});
        EXPECT_TRUE(driver.until("重新进入游戏", 70)) << "the server plays the other game now";
        EXPECT_EQ(elsewhere.population.real().size(), 1u);
    }
    std::filesystem::remove_all(folder);
}

TEST(AnotherServer, KeepsThePlayerWhoJoinsIt) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    {
        Server elsewhere;
        ASSERT_TRUE(elsewhere.start());
        Game game({.data = folder.string(), .server = elsewhere.web.url(), .time = 1715745600});
        Driver driver(game);
        for (const char* button : {"开始游戏", "进入游戏"})
            ASSERT_TRUE(driver.until(button) && driver.tap(button)) << button;
        ASSERT_TRUE(driver.until("挂机"));
        EXPECT_EQ(elsewhere.population.real().size(), 1u);
        EXPECT_EQ(game.server->lastPlayer(), 0);
        EXPECT_NE(LuaUserDefault.Path, std::to_string(elsewhere.lastPlayer()) + "_") << "the settings of the own world";

        const auto hearsOf = [&](int64_t gold) {
            elsewhere.give(elsewhere.lastPlayer(), "mBasicInfo", "Gold", gold);
            return driver.pass(1), GetBasicInfo().unit.Gold == gold;
        };
        elsewhere.dropConnections();
        driver.pass(5);
        EXPECT_TRUE(hearsOf(700)) << "the login goes on after a broken connection";
        elsewhere.stop();
        ASSERT_TRUE(elsewhere.start());
        driver.pass(30);
        EXPECT_TRUE(hearsOf(800)) << "a server that was restarted gets a new login";
    }
    std::filesystem::remove_all(folder);
}
