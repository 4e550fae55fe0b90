// Tests the chat: its texts, its store, and its two windows.
#include "engine/director.h"
#include "engine/widgets.h"
#include "net/connection.h"
#include "net/player.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "server/answers/friends.h"
#include "server/server.h"
#include "social/chat_store.h"
#include "social/messages_mgr.h"
#include "social/moving_chat.h"
#include "tests/game_test.h"

namespace {
std::string wordsOf(const Notice& runs) {
    std::string all;
    for (const NoticeRun& run : runs) all += run.text;
    return all;
}

std::string timesOver(const std::string& text, int times) {
    std::string all;
    while (times-- > 0) all += text;
    return all;
}

class ChatTest : public GameTest {
protected:
    void write(const std::string& text) {
        tap("input");
        TextField::current()->text = text;
        tap("发送");
    }
};
}  // namespace

TEST(ChatText, BreaksRunsBetweenCharactersAndKeepsTheirColours) {
    const Colour red{255, 0, 0};
    const ChatLines lines = getChatContent({{"天下", WHITE}, {"大势分久", red}, {"", WHITE}}, 24, 3 * 24);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(wordsOf(lines[0]), "天下大") << "text that fills a line exactly stays on it";
    EXPECT_EQ(lines[0][1].colour, red);
    ASSERT_EQ(lines[1].size(), 1u);
    EXPECT_EQ(lines[1][0].text, "势分久");
    EXPECT_EQ(lines[1][0].colour, red);
    EXPECT_TRUE(getChatContent({{"", WHITE}}, 24, 500).empty());
    EXPECT_EQ(getChatContent({{"天下", WHITE}}, 24, 5).size(), 2u) << "too narrow for anything";
    for (const Notice& line : getChatContent({{timesOver("is it so ", 10), WHITE}}, 24, 300))
        EXPECT_LE(textWidth(line[0].text, 24), 300) << "spaces count";
    EXPECT_EQ(getChatContent({{timesOver(" ", 9), WHITE}, {"天下", WHITE}}, 24, 48).size(), 1u)
        << "unless they are alone";
}

TEST(ChatText, NewsAreWrittenByTheirNumbers) {
    loadRepository();
    const struct {
        int64_t id;
        Value data;
        const char* words;
    } cases[] = {
        {100001, Value::array({"甲"}), ""},
        {100002, Value::array(), ""},
        {100005, {"甲", 50200024, 4}, "恭喜主公甲，招募到四星★★★★花木兰，队伍实力大增！"},
        {100005, {"甲", 50200024, 5}, ""},
        {100021, {"甲", 3}, "恭喜主公甲，在抢夺军需车活动副本中摇到3倍奖励加成，可喜可贺！"},
        {100021, {"甲", 4}, ""},
        {100029, {12, "甲", "乙"}, "今日共击杀12只首领，甲，乙，二位勇士获得今日异界之战前三的名次！"},
        {100030, Value::array(), "今日首领未被击杀，明日继续努力。"},
        {100038, {"甲", 4, 3}, ""},
        {100038, {"甲", 6, 3}, "恭喜主公甲，为武将求得三星红色的装备一件，队伍实力大增！"},
        {100039, {"甲", 12}, "恭喜主公甲将主力武将进阶至12阶，能力得到了质的飞跃"},
    };
    for (auto& one : cases) EXPECT_EQ(wordsOf(receiveNotice(one.id, one.data)), one.words) << one.id << one.data;
}

TEST_F(ChatTest, TheStoreKeepsEachMessageOnceAndOnlyTheNewest) {
    enterGame();
    // Players who have cleared this stage may fight the world boss, and get news of it.
    give("mBasicInfo", "HistoryMaxMap", 100301);
    resetMsgMgrTable();
    *MovingChatTable = {};
    for (int64_t age : {600, 601})
        receiveNewChatMsg({{"noticeId", 100025}, {"count", 3}, {"sendTime", gameTime() - age}}, ChatMsgModeSystem);
    receiveNewChatMsg({{"noticeId", 100010}}, ChatMsgModeSystem);
    EXPECT_EQ(MovingChatTable->notices.size(), 3u);
    for (int n = 1; n <= 10001; ++n) receiveNewChatMsg({{"msgContent", "钻石"}, {"UUID", n}}, ChatMsgModeWorld);
    receiveNewChatMsg({{"msgContent", "again"}, {"UUID", 10001}}, ChatMsgModeWorld);

    const auto world = getChatMsgTableByMode();
    ASSERT_EQ(world.size(), 10000u);
    EXPECT_EQ(world.front()->UUID, 2);
    EXPECT_EQ(getChatMsgTableByMode({ChatMsgModeSystem}).size(), 6u);
    EXPECT_EQ(MovingChatTable->chat.size(), 2u);
    open("ChatLayer_init");
    EXPECT_TRUE(sees("玩家名字不能是空") && sees("谨防受骗"));
    EXPECT_LT(std::ranges::count(driver.texts(), "钻石"), 10);
}

TEST_F(ChatTest, ARefusedTextStaysInTheField) {
    enterGame();
    open("ChatLayer_init");
    const std::pair<std::string, const char*> cases[] = {{"", "请输入需要发送的聊天内容"},
                                                         {timesOver("好", 49) + "外挂", "内容过长无法发送"},
                                                         {"有外挂", "不能包含敏感词"},
                                                         {"好😀", "不能包含表情或特殊符号"}};
    for (auto& [text, why] : cases) {
        write(text);
        EXPECT_TRUE(sees(why)) << why;
        pass(2);
    }
    write(timesOver("好", 50));
    until(timesOver("好", 20), 1);
    write("[#ff0000]再说一句");
    until("说得太快了", 1);
    pass(5);
    tap("发送");
    pass(0.2);
    EXPECT_TRUE(sees("点击输入聊天内容") && sees("[#ff0000]再说一句")) << screen();
}

TEST_F(ChatTest, ATextStaysInTheFieldUntilTheServerHasGotIt) {
    enterGame();
    open("ChatLayer_init");
    tap("input");
    driver.type("有人在吗");
    game.server->dropConnections();
    director().scene()->child<Button>("submit")->press();  // the client doesn't know yet that the connection is lost
    pass(10);
    EXPECT_TRUE(sees("有人在吗")) << screen();
    tap("发送");
    until("点击输入聊天内容", 1);
    game.server->stop();
    pass(6);
    write("怎么没人");
    EXPECT_TRUE(sees("怎么没人")) << screen();
}

TEST_F(ChatTest, ASecondTapDoesNotSendATextAgain) {
    enterGame();
    open("ChatLayer_init");
    tap("input");
    driver.type("有人在吗");
    for (int taps = 0; taps < 2; ++taps) director().scene()->child<Button>("submit")->press();
    until("点击输入聊天内容", 1);
    EXPECT_FALSE(sees("说得太快了")) << screen();
}

TEST_F(ChatTest, LinesThatWereLostWithTheConnectionComeWithTheNextOne) {
    enterGame();
    open("ChatLayer_init");
    const size_t earlier = getChatMsgTableByMode().size();
    tap("input");
    driver.type("有人在吗");
    director().scene()->child<Button>("submit")->press();
    DisconnectServer();  // the text was sent, but the line gets lost on its way back
    g_client.OnDisconnect();
    g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
    until("点击输入聊天内容", 10);
    until("有人在吗", 1);
    EXPECT_EQ(getChatMsgTableByMode().size(), earlier + 1);
}

TEST_F(ChatTest, LinesFillTheTownsChatBoxAndEndWithinIt) {
    enterGame();
    open("gui01_init");
    const auto box = director().scene()->child<TableView>("lines");
    auto checkLatest = [&] {
        constexpr double SLACK = 15;
        pass(0.5);
        const Rect shown = box->boundsInScene();
        double widest = 0;
        for (const NodePtr& words : box->content()->children().back()->children().back()->children()) {
            const Rect line = words->boundsInScene();
            EXPECT_LE(line.x + line.w, shown.x + shown.w) << static_cast<Label&>(*words).text;
            widest = std::max(widest, line.x + line.w);
        }
        EXPECT_GT(widest, shown.x + shown.w - SLACK) << screen();
    };
    for (const char* words : {"好", "哈哈哈哈哈哈哈哈哈~"}) {
        receiveNewChatMsg({{"msgContent", timesOver(words, 50)}, {"senderName", "孟尝君"}}, ChatMsgModeWorld);
        checkLatest();
    }
    receiveNewChatMsg({{"noticeId", 100021}, {"data", {"孟尝君", 1, 3}}}, ChatMsgModeSystem);
    checkLatest();
}

TEST_F(ChatTest, AReaderWhoHasScrolledBackKeepsHisPlace) {
    enterGame();
    auto say = [&](const std::string& text) {
        pass(5);
        EXPECT_EQ(other(SYS_MESSAGESMGR, "sendMsgToWorld", Value::array({{{"msgContent", text}}})), 0);
    };
    open("ChatLayer_init");
    for (int n = 1; n <= 9; ++n) say("第" + std::to_string(n) + "句");
    EXPECT_TRUE(sees("第9句") && !sees("第1句")) << screen();
    driver.drag({160, 350}, {160, 150});
    say("第10句");
    EXPECT_EQ(std::ranges::count(driver.texts(), "第10句"), 0);
}

TEST_F(ChatTest, PrivateMessagesAreUnreadUntilTheirWindowShowsThem) {
    enterGame();
    const int64_t me = g_client.GetPlayerId(), him = game.server->standIn().id;
    becomeFriends(*game.server, game.server->standIn(), me);
    game.server->keep();
    auto send = [&] {
        pass(1);  // players may send one message a second
        other(SYS_MESSAGESMGR, "sendMsgToPlayer", Value::array({{{"msgContent", "在吗"}, {"relevantId", me}}}));
    };
    send(), send();
    GetMessageMgr().getRecentMsgs();
    pass(0.1);
    EXPECT_EQ(GetMessageMgr().getPlayerUnreadMsgs(him), 2);
    open("gui4002Init");
    send();
    EXPECT_EQ(GetMessageMgr().getPlayerUnreadMsgs(him), 0);
    EXPECT_EQ(std::ranges::count(driver.texts(), "孟尝君(军团:无)"), 3);
    tap("QVMenu4002_04");
    EXPECT_EQ(getPrivateChatPartners().size(), 1u) << "put aside, the talk stays listed";
    open("gui4002Init");
    send();
    driver.back();
    EXPECT_TRUE(getPrivateChatPartners().empty());

    const auto unreadAtNextLogin = [&] {
        pass(5);
        game.reopen(3600);
        until("开始游戏"), tap("开始游戏"), until("挂机");
        return GetMessageMgr().getPlayerUnreadMsgs(him);
    };
    send();
    EXPECT_EQ(unreadAtNextLogin(), 1) << "only the last message hasn't been read";
    EXPECT_EQ(unreadAtNextLogin(), 1);
    LuaUserDefault.setStringForKey("readUpTo", "");
    EXPECT_EQ(unreadAtNextLogin(), 0) << "an earlier version has shown these messages";
}
