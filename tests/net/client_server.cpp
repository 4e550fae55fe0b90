#include "client_server.h"

#include <filesystem>

#include "heroes/card_mgr.h"
#include "home/coin_info.h"
#include "home/dungeon_mgr.h"
#include "home/hangup_mgr.h"
#include "host/device.h"
#include "items/item_group_mgr.h"
#include "items/item_mgr.h"
#include "items/package_mgr.h"
#include "modes/city_map_mgr.h"
#include "modes/instance_mgr.h"
#include "modes/map_mgr.h"
#include "modes/march_mgr.h"
#include "net/cooldown.h"
#include "net/messages.h"
#include "net/player_base.h"
#include "net/special_data.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "puzzle/mission_mgr.h"
#include "quests/task_mgr.h"
#include "runtime/user_default.h"
#include "runtime/log.h"
#include "social/mail_mgr.h"
#include "social/messages_mgr.h"
#include "social/social_mgr.h"
#include "social/wechat_friend_mgr.h"

void loadNetModules() {
    static bool loaded = false;
    if (std::exchange(loaded, true)) return;
    for (auto* load :
         {loadMessageList, loadPlayer,      loadPlayerBase, loadCooldown,    loadSpecialData,     loadBasicInfo,
          loadArmyMgr,     loadCardMgr,     loadPackageMgr, loadItemMgr,     loadItemGroupMgr,    loadMapMgr,
          loadCityMapMgr,  loadInstanceMgr, loadMarchMgr,   loadDungeonMgr,  loadCoinInfo,        loadHangupMgr,
          loadTaskMgr,     loadSocialMgr,   loadMailMgr,    loadMessagesMgr, loadWeChatFriendMgr, loadMissionMgr})
        load();
}

ClientServerTest::ClientServerTest() {
    char name[] = "/tmp/netXXXXXX";
    folder = mkdtemp(name);
    setDataFolder(folder);
    logSink = [this](const std::string& line) { log.push_back(line); };
    hostClock.set(1700000000);
    loadNetModules();
    NewPlayer();
    server = std::make_unique<Server>(ServerConfig{.world = folder + "/world.db"});
    server->start();
    port = server->port();
}

ClientServerTest::~ClientServerTest() {
    g_client.DisconnectServer();
    LuaUserDefault.resetPath();
    server.reset();
    finishBackgroundWork();
    logSink = nullptr;
    hostClock.release();
    std::filesystem::remove_all(folder);
}

void ClientServerTest::frame(double seconds) {
    finishBackgroundWork();
    if (server) server->step();
    hostClock.advance(seconds);
    NetCacheLoop();
    director().frame(seconds);
}

bool ClientServerTest::until(const std::function<bool()>& holds, double seconds) {
    for (double passed = 0; passed < seconds; passed += 0.05) {
        if (holds()) return true;
        frame();
    }
    return holds();
}

void ClientServerTest::restart() {
    server = std::make_unique<Server>(ServerConfig{.world = folder + "/world.db", .port = port});
    ASSERT_TRUE(server->start());
}
