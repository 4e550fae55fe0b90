#include "login/enter_game.h"

#include "battle/view/way_home.h"
#include "heroes/card_mgr.h"
#include "home/main_scene.h"
#include "host/analytics.h"
#include "host/chat_service.h"
#include "host/device.h"
#include "host/notifications.h"
#include "login/first_login.h"
#include "login/launcher.h"
#include "login/live_update.h"
#include "login/login_scene.h"
#include "login/new_app.h"
#include "login/remembered_account.h"
#include "net/channels.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "puzzle/level_record.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/puzzle_player.h"
#include "quests/older/lesson_marks.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/game_clock.h"
#include "runtime/shown_id.h"
#include "runtime/user_default.h"
#include "social/invitation.h"
#include "ui/window_stack.h"

namespace {
void reportAccount() {
    const std::string id = login_GetDeviceID3WithFile();
    AnalyticsAccount account{GetPkgName() + ":" + id, std::to_string(g_client.GetPlayerId()), GetCurrServerInfo().name,
                             GetRoleLV()};
    if (device().ios) {
        account.id = id;
        // The analytics service has no field for jailbreaks, so the age field is used.
        account.age = isJailBreak() ? 11 : 10;
    }
    setAnalyticsAccount(account);
    analyticsEvent("Version", {{"version", GetClientVersion().text}});
}

// Reports players who return on the second, third, fourth or seventh day after their registration. Here days begin at
// midnight UTC.
void reportLoginDay() {
    static constexpr const char* MARK = "lastCheckEveryDayFirstLoginEvent";
    const int64_t now = gameTime(), today = now / ONE_DAY_SEC;
    const int64_t day = today - GetPlayerBase().unit.registTime / ONE_DAY_SEC + 1;
    if (LuaUserDefault.getIntegerForKey(MARK) / ONE_DAY_SEC >= today || day < 2) return;
    static const std::map<int64_t, const char*> EVENTS{
        {2, "次日登录玩家"}, {3, "3日登录玩家"}, {4, "4日登录玩家"}, {7, "7日登录玩家"}};
    if (auto event = EVENTS.find(day); event != EVENTS.end()) {
        const BasicRecord& player = GetBasicInfo().unit;
        const CooldownRecord* draws = GetCooldownMgr().GetCoolDownInfoByID(COOL_LUCKY_GOLD_10_COUNT);
        analyticsEvent(event->second, {{"等级", std::to_string(player.RoleLV)},
                                       {"关卡数", std::to_string(player.MaxMap)},
                                       {"武将数量", std::to_string(GetAllCardCount())},
                                       {"十连抽的次数", std::to_string(draws ? draws->value() : 0)}});
    }
    LuaUserDefault.setIntegerForKey(MARK, now);
    LuaUserDefault.flush();
}

void rememberPlayer() {
    auto last = [](const char* what) { return serverRecord(G_DeviceID, G_ServerID, what); };
    auto keep = [](const char* what, int64_t value) { setServerRecord(G_DeviceID, G_ServerID, what, value); };
    if (last("RoleLV") < GetBasicInfo().unit.RoleLV) keep("RoleLV", GetBasicInfo().unit.RoleLV);
    keep("faceImage", GetPlayerBase().GetFaceImage());
    keep("PlayerId", g_client.getAccountId());
}

// Copies the player's choice of a game server from the device's settings to the player's own settings, where the game's
// screens read it.
void takeServerChoiceAlong() {
    std::vector<int64_t> servers;
    for (int64_t n = 1; n <= LuaUserDefault.getIntegerForKey("loginServerNum"); ++n)
        servers.push_back(LuaUserDefault.getIntegerForKey("serverID" + std::to_string(n)));
    std::map<std::string, std::string> choice;
    for (const char* key : {"ServerName", "ServerIp", "ServerPort"}) choice[key] = LuaUserDefault.getStringForKey(key);
    LuaUserDefault.resetPath(g_client.GetPlayerId());
    for (auto& [key, value] : choice) LuaUserDefault.setStringForKey(key, value);
    for (size_t i = 0; i < servers.size(); ++i)
        LuaUserDefault.setIntegerForKey("serverID" + std::to_string(i + 1), servers[i]);
}
}  // namespace

void EnterGameScene() {
    // Players can't enter the game before a forced update has restarted it.
    if (g_currNetVersion == UPDATE_FORCED || g_client.IsInGame()) return;
    g_client.GoToGame();
    puzzle::uploadLevelRecord();
    reportAccount();
    reportLoginDay();
    if (auto& change = GetUUIDErrorInfo(); change.changed)
        GetBasicInfo().SendUUIDChanges(shownId(change.before), shownId(change.now));
    if (DebugMode) cPushBindAlise(login_GetDeviceID3WithFile());
    if (PatchNeedVersionTip && g_currNetVersion <= UPDATE_OFFERED) popUpLoadNewView();
    else enterWithAccount();
}

std::string GetTDAccountDeviceID() {
    // The last account number from before guest records could be moved to accounts. Older accounts keep the device id
    // under which the analytics service knows them.
    constexpr int64_t NewUUIDTotalAccount = 17700;
    const int64_t account = g_client.getAccountId();
    return account == -1 || account > NewUUIDTotalAccount ? GetDeviceID2WithFile() : GetDeviceID3WithFile();
}

void enterWithAccount() {
    rememberPlayer();
    // Remembers an account only after it has entered the game. A guest's login doesn't replace the remembered account.
    if (GET_CHANNEL_PACKAGE() == CHANNEL_ANDROID_AUDIT && g_client.GetLoginType() == LOGIN_TYPE_ACCPASS)
        keepAccount(REVIEW_ACCOUNT, {userAccount, userPassword});
    takeServerChoiceAlong();
    isCanUseAndroidRerturnKey = true;
    followInvitation();
    LuaUserDefault.flush();
    if (puzzle::isPuzzlePlayer(GetBasicInfo().unit)) puzzle::enterPuzzleMode();
    else if (isUnnamed(GetBasicInfo().unit)) askForNameAndFace();
    else showFirstScene();
}
