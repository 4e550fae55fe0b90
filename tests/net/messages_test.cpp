// Tests how the server's messages reach their handlers, and how the client reads the records in them.
#include "dialogs/waiting.h"
#include "host/digest.h"
#include "host/flush_errors.h"
#include "host/log.h"
#include "host/settings.h"
#include "login/login.h"
#include "login/verify_code.h"
#include "net/connection.h"
#include "net/local_db.h"
#include "net/packet_cache.h"
#include "profile/cooldown.h"
#include "profile/special_data.h"
#include "runtime/game_clock.h"
#include "server/server.h"
#include "social/wechat_friend_mgr.h"
#include "tests/game_test.h"

namespace {
class MessageTest : public GameTest {
protected:
    MessageTest() {
        logDebug = true;
        logSink = [this](const std::string& line) { log += line + "\n"; };
    }
    ~MessageTest() override {
        logSink = nullptr;
        logDebug = false;
    }
    bool logged(const std::string& words) const { return log.find(words) != std::string::npos; }
    bool online() {
        return until([] { return g_client.GetLoginStatus() == NET_OK; });
    }

    std::string log;
};

Value results(Value entries) {
    entries.insert(entries.begin(), cGetMessageCode("P_C_HandlePlayerInfoEventResp"));
    return entries;
}

// Returns an entry of a server's answer that changes one value in the record of the player's name and portrait.
Value baseChange(const char* key, const Value& value, const char* operation = "JustUpdateData", int64_t error = 0) {
    return {SYS_PLAYER, cGetMessageCode(operation),           error, Value::object(), true,
            1,          keysOf<PlayerBaseRecord>().code(key), value};
}
}  // namespace

TEST_F(MessageTest, EveryMessageIsHandledAndNoSecretIsLogged) {
    const std::string password = "peach garden";
    AccountRegister("liubei", password);
    pass(0.1);
    startLogin(LOGIN_TYPE_ACCPASS, getUUIDString("liubei"), password);
    ASSERT_TRUE(online());
    const int64_t player = g_client.GetPlayerId();
    GetBasicInfo().sendServer("checkNet");
    game.server->dropConnections();
    pass(0.1);
    game.server->resetData(player);
    pass(0.1);

    game.server->player(player)->notes["profile"] = {{"nickname", "玄德"}, {"headmd5", "1"}};
    game.server->keep();
    weChatFriendMgr::current().updateOthers({player});
    Packet cache;
    writeFull(cache.write(1), makeCooldown(7, COOLDOWN_INFI, 0, 0, gameTime()));
    game.server->send(player, "P_C_HandlePlayerCooldownCache", cache);
    game.server->announce("return {msg={}}");
    LocalDB().Exec("SELECT data FROM nowhere;");
    noteFlushError(28, "settings");
    pass(11);
    game.server->kick(player);
    pass(0.1);

    for (int code = 1; code <= 29; ++code) {
        const std::string& name = messageName(code);
        EXPECT_TRUE(logged((name.starts_with("C_") ? "send " : "call message -> ") + name)) << name;
    }
    EXPECT_FALSE(logged("can't be read")) << log;
    EXPECT_TRUE(logged("server: database error") && logged("server: flush error") && logged("has all his data"));
    EXPECT_TRUE(GetCooldownMgr().GetCoolDownInfoByID_cache(7));
    EXPECT_FALSE(GetCooldownMgr().GetCoolDownInfoByID(7));
    EXPECT_FALSE(logged(password) || logged(std::to_string(verifyCode(device().id))));
}

TEST_F(MessageTest, AChatAccountsProfileIsKeptForLaterLogins) {
    game.server->web.publish("/face/96", "a picture");
    settings().set("PortraitHosts", {game.server->web.url()});
    g_client.SetThirdPartyAuthorizationInfo("玄德", game.server->web.url() + "/face/132", 1);
    for (int login = 1; login <= 2; ++login) {
        SCOPED_TRACE(login);
        startLogin(LOGIN_TYPE_WECHAT, "liubei");
        ASSERT_TRUE(online());
        pass(0.1);
        const WeChatRecord* own = weChatFriendMgr::current().getAllWechatUnit(g_client.GetPlayerId());
        ASSERT_TRUE(own);
        EXPECT_EQ(own->nickname, "玄德");
        EXPECT_EQ(std::filesystem::file_size(weChatFriendMgr::current().getWeChatInfo(own->FriendId).headfile), 9u);
        NewPlayer();
    }
    settings().remove("PortraitHosts");
}

TEST_F(MessageTest, AnEntryThatFailsDoesNotAffectTheOthersInItsMessage) {
    SetFaceImageCallBack.fillOnce([](const Value&) { throw std::runtime_error("a screen's fault"); });
    const Value noUnit{SYS_ACTIVITY, cGetMessageCode("init"), 0, Value::object(), 0, 0};
    DISPATCH_NET(
        0, Value::array(
               {results({baseChange("faceImage", 3, "SetFaceImage"), noUnit, {{"no", "list"}}, baseChange("sex", 2)}),
                Value::array({77777}), 5, results(Value::array({baseChange("playerName", "玄德")}))}));
    SetFaceImageCallBack.clear();
    EXPECT_EQ(game.takeErrors().size(), 1u);
    EXPECT_EQ(GetPlayerBase().unit.faceImage, 3);
    EXPECT_EQ(GetPlayerBase().unit.sex, 2);
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), "玄德");
    EXPECT_TRUE(logged("system:11 is not exist") && logged("net message[nil] callback is nil"));
}

TEST_F(MessageTest, OnlyAMessageWithAHandlerEndsTheWait) {
    ShowNetWorking();
    DISPATCH_NET(0, Value::array({cGetMessageCode("C_P_RequestPlayerData")}));
    EXPECT_TRUE(NetWorkingNode);
    DISPATCH_NET(GATE_RECONNECT_INFO_MISS, Value::array({cGetMessageCode("G_C_HandleClientReconnectGateResp")}));
    EXPECT_TRUE(NetWorkingNode) << "the wait continues after a refused reconnection";
    DISPATCH_NET(0, results(Value::array()));
    EXPECT_FALSE(NetWorkingNode);
}

TEST_F(MessageTest, AWaitEndsWithTheAnswerToItsOwnOperation) {
    const Value other = results(Value::array({baseChange("sex", 2)}));
    const Value own = results(Value::array({baseChange("faceImage", 4, "SetFaceImage")}));
    GetPlayerBase().sendServer("SetFaceImage", 3);  // this request for a new portrait shows no network wait
    GetPlayerBase().sendSetFaceImage(4);
    for (const Value& message : {other, own}) {
        DISPATCH_NET(0, message);
        EXPECT_TRUE(NetWorkingNode) << "the wait ended too early, and an impatient player could pay twice";
    }
    DISPATCH_NET(0, own);
    EXPECT_FALSE(NetWorkingNode);

    GetPlayerBase().sendSetFaceImage(4);
    GetPlayerBase().sendServer("SetPlayerName", "玄德");
    DISPATCH_NET(0, results(Value::array({baseChange("playerName", "玄德", "SetPlayerName")})));
    EXPECT_FALSE(NetWorkingNode) << "the server answers in order, so the earlier answer won't come";
}

TEST_F(MessageTest, ARefusalUpdatesTheRecordWithoutMarkingItAsChanged) {
    SetFaceImageCallBack.fillOnce([](const Value&) { ADD_FAILURE(); });
    DISPATCH_NET(0, results(Value::array({baseChange("faceImage", 4, "SetFaceImage", 400)})));
    SetFaceImageCallBack.clear();
    EXPECT_EQ(GetPlayerBase().GetFaceImage(), 4);
    EXPECT_FALSE(g_client.dirtyFlag.contains("mPlayerBase"));
    until("错误代码:400", 1);
}

TEST_F(MessageTest, AUnitOfManyRecordsReadsListsAdditionsChangesAndRemovals) {
    static std::vector<int64_t> olds;  // what each handler got as the old record: its `Data1`, or -1 for no record
    specialDataMgr::registerNotify(
        "update", [](int64_t, const Value&, const SpecialDataRecord* old) { olds.push_back(old ? old->Data[0] : -1); });
    olds.clear();
    auto answer = [](Packet change, std::optional<SpecialDataRecord> record = {}) {
        if (record) writeFull(change, *record);
        Value entry{SYS_SPECIALDATA, cGetMessageCode("update"), 0, Value::object()};
        entry.insert(entry.end(), change.list().begin(), change.list().end());
        DISPATCH_NET(0, results(Value::array({entry})));
    };
    enum { LIST, ADD, MODIFY, DELETE };
    GetSpecialDataMgr().addUnit({1, {10}});
    answer(Packet().write(LIST, 1), {{2, {20}}});
    answer(Packet().write(ADD, 2), {{2, {21}}});
    answer(Packet().write(MODIFY, 2, 2, 99, "of no key", 2, 22));
    answer(Packet().write(MODIFY, 3, 1, 2, 30));  // the client has no record 3, so this change calls no handler
    answer(Packet().write(DELETE, 3));
    answer(Packet().write(DELETE, 1));
    answer(Packet().write(7));
    EXPECT_EQ(olds, (std::vector<int64_t>{-1, 20, 21, -1, 10, -1}));
    ASSERT_EQ(GetSpecialDataMgr().units.size(), 1u);
    EXPECT_EQ(GetSpecialDataMgr().units[2].Data[0], 22);

    GetSpecialDataMgr().SaveTofile();
    EXPECT_FALSE(g_client.dirtyFlag.contains("mSpecialDataMgr"));
    CreatePlayerData();
    EXPECT_TRUE(GetSpecialDataMgr().onLoaded());
    EXPECT_EQ(GetSpecialDataMgr().value("Data1", 2), 22);
}

TEST(StoredRecords, LoadFromRowsWithFewerOrMoreKeys) {
    auto fewer = unpackRecords<WeChatRecord>({2, 7, 7, "玄德", 8, 8, "云长"});
    EXPECT_EQ(fewer[8].nickname, "云长");
    EXPECT_EQ(fewer[8].sex, 0);
    auto more =
        unpackRecords<WeChatRecord>({2, 7, 7, "玄德", "", "", 1, "", "gone", 8, 8, "云长", "", "", 2, "", "gone"});
    EXPECT_EQ(more[8].sex, 2);
}

TEST_F(MessageTest, ThePacketCounterFollowsTheBasicRecord) {
    enterGame();
    give("mBasicInfo", "PacketId", 57);
    game.server->resetData(g_client.GetPlayerId());
    pass(2);
    const PacketCacheRecord& window = packetCacheMgr::current().unit;
    EXPECT_EQ((std::array{window.min, window.max, window.readpos}), (std::array<int64_t, 3>{58, 57, 58}));
}

TEST_F(MessageTest, AnEventThatHasEndedMakesRoomForANewOne) {
    coolDownMgr& events = GetCooldownMgr();
    const int64_t start = gameTime();
    EXPECT_TRUE(events.AddCoolDownInfo(7, COOLDOWN_SEC, 2).first);
    until([&] { return gameTime() == start + 2; });
    EXPECT_FALSE(events.AddCoolDownInfo(7, COOLDOWN_SEC, 9).first)
        << "the event lasts until the end of its last second";
    pass(1);
    EXPECT_TRUE(events.GetHistoryCoolDownInfoByID(7, start));
    EXPECT_TRUE(events.AddCoolDownInfo(7, COOLDOWN_SEC, 9).first);
    EXPECT_FALSE(events.GetHistoryCoolDownInfoByID(7, start + 60));
    EXPECT_FALSE(events.getUnit(7));
}
