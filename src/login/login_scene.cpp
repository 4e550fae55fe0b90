/*
 * Runs the login scene: which method and server are chosen, which buttons this allows, and how a
 * login's progress is shown. win01b_init resets the shared state, builds the server lists and
 * opens LoginView. A choice is kept in `login_Type` or as a stored WeChat id, and refreshButton
 * derives the visible buttons from both. The start button then passes the choice to startLogin.
 * Functions that change the scene look it up through loginLayer, so they can also be called while
 * it isn't open.
 */
#include "login/login_scene.h"

#include "battle/view/battle_loading.h"
#include "dialogs/data_notices.h"
#include "engine/game_name.h"
#include "host/account_platform.h"
#include "host/ads.h"
#include "host/chat_service.h"
#include "host/device.h"
#include "host/digest.h"
#include "host/settings.h"
#include "login/account_dialog.h"
#include "login/launcher.h"
#include "login/login.h"
#include "login/remembered_account.h"
#include "login/server_list.h"
#include "login/update_tip.h"
#include "net/channels.h"
#include "net/connection.h"
#include "runtime/client_version.h"
#include "runtime/declared.h"
#include "runtime/device_id.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/scene.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
constexpr double GUARD_SECONDS = 5;
constexpr const char* NO_SERVER = "暂无可用的服务器";

// Returns null once the scene has gone, because SceneTable doesn't keep it alive. Callers must
// check for that, since answers of the account services may arrive late.
std::shared_ptr<Layout> loginLayer() {
    auto scene = SceneTable["loadScene"].lock();
    return scene ? std::dynamic_pointer_cast<Layout>(scene->children().front()) : nullptr;
}

// While GetBindUUIDWithFile returns an id, refreshButton replaces the type set here with
// LOGIN_TYPE_WECHAT, except on the publisher's platform.
void choose(LoginType type) {
    login_Type = type;
    refreshButton();
}

// ---- The servers that players can choose

// Returns the servers that the player may choose from. Reviewers of the app stores get a separate server.
std::vector<ServerEntry> serversOf(const std::vector<ServerEntry>& listed) {
    const bool review = GET_CHANNEL_PACKAGE() == CHANNEL_ANDROID_AUDIT;
    if (!review && !isAuditVersion) return listed;
    const Value& host = settings().get("ReviewHost");
    if (!host.is_string()) return listed;
    return {{true, review ? 1 : 2, review ? 9998 : 9999, gameName(), text(host), review ? "52000" : "22000", 1}};
}

// ---- Notices of the chosen server

void showNotices(std::vector<LoginTable::Slot> notices) {
    // The list is a copy that shrinks by one with each notice. For two notices, the first is shown
    // with a callback that holds the second. The second one's callback holds an empty list, which
    // ends the chain here. The chain also ends if the login scene has gone.
    if (notices.empty() || !loginLayer()) return;
    const LoginTable::Slot first = notices.front();
    notices.erase(notices.begin());
    showNotice(
        *first.notice, SERVER_OPENING, [notices] { showNotices(notices); }, first.strTitle);
}

// Shows the notices for the chosen server, one after the other.
void Event_Login01_02() {
    auto& slots = loginTable.notices;
    // The slots are changed in the shared table, so the text fetched here and the titles below are
    // kept for the next time.
    if (!slots[0].notice) slots[0].notice = GetNoticeStr();
    std::vector<LoginTable::Slot> notices;
    for (auto& slot : slots) {
        if (slot.strTitle.empty()) slot.strTitle = &slot == &slots[0] ? "开服公告" : "游戏公告";
        // An empty list of ids means that the notice is for every server.
        const bool here = slot.showNoticeUUID.empty() || std::ranges::count(slot.showNoticeUUID, G_ServerID);
        if (slot.notice && here) notices.push_back(slot);
    }
    showNotices(notices);
}

// ---- Ways to log in

void ShowOstrelLoginLayerCallback(int64_t account) {
    ostrel_account_id = account;
    choose(LOGIN_TYPE_OSTREL);
}

// Doesn't set `login_Type` itself: refreshButton finds the stored id and switches to
// LOGIN_TYPE_WECHAT.
void LoginToWeChatCallback(const ChatAccount& account) {
    SetBindUUIDWithFile(account.id);
    if (!account.nickname.empty())
        g_client.SetThirdPartyAuthorizationInfo(account.nickname, account.portrait, account.sex);
    refreshButton();
}

// Starts the login with the chosen method. Players with an account of the publisher's platform log in as guests,
// because the servers don't know these accounts.
void start() {
    if (ServerInfor.empty()) return showTip(NO_SERVER);
    // Shows the login's progress before the login starts, because it may fail at once.
    showLoginProgress(true);
    // If LOGIN_TYPE_WECHAT is chosen but the app isn't available, the guest branch is taken.
    if (throughWeChat()) startLogin(LOGIN_TYPE_WECHAT, GetBindUUIDWithFile());
    else if (login_Type == LOGIN_TYPE_ACCPASS) startLogin(LOGIN_TYPE_ACCPASS, getUUIDString(userAccount), userPassword);
    else startLogin(LOGIN_TYPE_GUEST);
}

void chooseWeChat() {
    if (cIsWeChatAvilible()) loginThroughWeChat();
    else showTip("请先安装微信");
}

class GuestWarningView : public View {
public:
    GuestWarningView() : View("Login_01.04", "Login_01.04") {
        child<Button>("cancel")->onTap = whileOpen(&View::close);
        child<Button>("ok")->onTap = [this] { close(), choose(LOGIN_TYPE_GUEST); };
    }
};

// The stored id must go before choose is called, or refreshButton would select LOGIN_TYPE_WECHAT
// again at once.
void logOut() {
    if (login_Type == LOGIN_TYPE_WECHAT) removeBindUUID();
    if (login_Type == LOGIN_TYPE_OSTREL) ostrel_account_id = 0;
    choose(LOGIN_TYPE_NONE);
}

class LoginView : public View {
public:
    explicit LoginView(bool first) : View("Login_01"), first(first) {
        on("menuhomepageSelector01_01", start);
        on("menuhomepageSelector01_02", [] { showNotice(loginTable.notices[0].notice.value_or(GetNoticeStr())); });
        on("menuhomepageSelector01_03", [] { openView<GuestWarningView>(); });
        on("menuhomepageSelector01_04", chooseWeChat);
        on("menuhomepageSelector01_05", login02Init);
        on("menuhomepageSelector01_06", logOut);
        // The 20th tap sets openAll, and `|=` keeps it set. The count belongs to the view, so it
        // starts from 0 in a newly opened scene.
        on("menuhomepageSelector01_101", [this] { openAll |= ++hiddenTaps >= 20; });
        on("showOstrelLoginLayer", [](Button& button) {
            cShowOstrelLoginLayer(ShowOstrelLoginLayerCallback);
            button.enabled = false;
        });
    }

private:
    void opened() override {
        if (!first) Init_G_NeedInitTable();
        refreshButton();
        DefaultServerInf();
        child<Label>("version")->set("版本号：" + GetClientVersion().text);
        if (!std::exchange(haveShowUpdateTip, true)) checkUpdateAndShowTip();
        // The platform knows the player of this device, so the login needs no tap.
        if (GET_CHANNEL_PACKAGE() == CHANNEL_PACKAGE_OSTREL) cShowOstrelLoginLayer(ShowOstrelLoginLayerCallback);
    }

    bool first;
    int hiddenTaps = 0;
};
}  // namespace

void win01b_init(bool first) {
    LuaUserDefault.resetPath();
    initEnd = isCanUseAndroidRerturnKey = Is_Bind_WeChat = false;
    mGuiMgr.cleanup();
    ReConnectToCheckViewCallBack.clear();  // the result of the previous player's fight isn't sent any more
    login_Type = LOGIN_TYPE_NONE;
    ServerInfor = serversOf(loginTable.ServerInfor);
    ServerInfor1 = serversOf(loginTable.ServerInfor1);
    // On other channels the empty value clears what was left in the shared account and password.
    const AccountPassword remembered =
        GET_CHANNEL_PACKAGE() == CHANNEL_ANDROID_AUDIT ? readAccount(REVIEW_ACCOUNT) : AccountPassword{};
    userAccount = remembered.account;
    userPassword = remembered.password;
    // Needs the server lists from above. This call sets the address for the next login, and
    // LoginView calls it again to fill the labels of the new scene.
    DefaultServerInf();
    isEnterGameScene = initEnd = true;
    showScene("loadScene", make<LoginView>(first));
}

bool throughWeChat() { return login_Type == LOGIN_TYPE_WECHAT && cIsWeChatAvilible(); }
void loginThroughWeChat() { cLoginToWeChat(LoginToWeChatCallback); }
void showOstrelLoginButton() { choose(LOGIN_TYPE_NONE); }

void showWeChatTips(WeChatTip tip) {
    if (tip == WECHAT_OTHER_PLATFORM)
        return ShowJustTip(
            "登录微信帐号成功！\n主公！安卓和苹果同一微信帐号登录的帐号信息无法同步的哦，需要您使用新号登录哦~");
    auto answer = [](int64_t bindAnswer) { SendAccountLoginRequest(g_client.GetLoginType(), bindAnswer); };
    // The first callback declines and the second binds, so swapping them would reverse the
    // player's answer. Both send the login request again, with the answer added.
    showEnterTip(
        "主公，您在本区游客模式下已存在游戏记录，微信帐号登录后会将您游客模式下的游戏记录绑定到微信帐号，同时游客模式的"
        "游戏记录会清空."
        "\n您是否需要绑定微信帐号登录？",
        [answer] {
            LoginWexinFlag = "2";
            answer(ERROR_LOGIN_VERIFY_3RD_DENY);
        },
        [answer] {
            Is_Bind_WeChat = true;
            LoginWexinFlag = "3";
            answer(ERROR_LOGIN_VERIFY_3RD_BIND);
        });
}

void backToLoginScene() {
    g_client.DisconnectServer();
    NewPlayer();
    win01b_init();
}

void leaveForLogin() {
    GameScene_end();
    backToLoginScene();
}

// The scene is ready when a method that is valid for this channel is chosen. For example, an
// ordinary channel with LOGIN_TYPE_GUEST shows start, server, badge, logOut and notice; with
// LOGIN_TYPE_NONE it shows weChat, guest and notice. The platform with LOGIN_TYPE_NONE shows just
// its own button.
void refreshButton() {
    auto layer = loginLayer();
    if (!layer) return;
    const int channel = GET_CHANNEL_PACKAGE();
    const bool platform = channel == CHANNEL_PACKAGE_OSTREL, review = channel == CHANNEL_ANDROID_AUDIT;
    if (!platform && !GetBindUUIDWithFile().empty()) login_Type = LOGIN_TYPE_WECHAT;
    const bool ready = platform ? login_Type == LOGIN_TYPE_OSTREL
                                : login_Type == LOGIN_TYPE_WECHAT || login_Type == LOGIN_TYPE_GUEST ||
                                      (review && login_Type == LOGIN_TYPE_ACCPASS);
    auto show = [&](const char* member, bool visible) { layer->child(member)->visible = visible; };
    // Must come before the lines below, because on iOS it makes the notice button visible, which
    // they may hide again.
    showLoginProgress(false);
    for (const char* member : {"start", "server", "badge"}) show(member, ready);
    show("logOut", ready && !platform);
    for (const char* member : {"weChat", "guest"}) show(member, !ready && !platform && !review);
    show("notice", !review && (ready || !platform));
    show("platform", platform && !ready);
    layer->child<Button>("platform")->enabled = true;
    refreshLoginInfo();
    if (review) {
        login0103Close();
        if (!ready) layer->after(0, [] { login0103Init(ACCOUNT_LOGIN); });
    } else if (ready && !platform) {
        layer->after(0, Event_Login01_02);
    }
}

void refreshLoginInfo() {
    // Set even without a scene, and before serverRecord uses it to look up the player's id.
    G_DeviceID = throughWeChat() ? GetDeviceID2WithFile() : GetDeviceID3WithFile();
    auto layer = loginLayer();
    if (!layer) return;
    const bool account = login_Type == LOGIN_TYPE_ACCPASS || login_Type == LOGIN_TYPE_OSTREL;
    layer->child<Sprite>("badgeIcon")
        ->show(throughWeChat() ? "QVUI00_55.png"
               : account       ? "AndroidUI01_11.png"
                               : "QVUI00_54.png");
    const int64_t id = serverRecord(G_DeviceID, G_ServerID, "PlayerId");
    layer->child<Label>("badgeId")->set("ID:" + std::to_string(id));
    layer->child("badgeId")->visible = id > 0;
    layer->child("badgeIcon")->position.x = id > 0 ? 138 : 160;
}

// Closes the connection first, since it may lead to the server chosen before. The address is set
// even if the login scene isn't open.
void DefaultServerInf() {
    g_client.DisconnectServer();
    const ServerInfo server = GetCurrServerInfo();
    SetAccountAddr(server.host, server.port);
    if (auto layer = loginLayer(); layer && ServerInfor.empty()) {
        layer->child<Label>("serverName")->set(NO_SERVER);
        layer->child("serverStatus")->visible = false;
    } else if (layer) {
        // `index` counts from 1, so 1 means ServerInfor[0]. It must lie between 1 and the size of
        // the list.
        const ServerEntry& entry = ServerInfor[server.index - 1];
        layer->child<Label>("serverName")->set(std::to_string(entry.zone) + "区 " + entry.name);
        layer->child<Sprite>("serverStatus")->show(getServerStatuSpriteFrame(int(entry.status)).picture);
    }
    refreshLoginInfo();
}

// `line` counts from 1: 4 gives LINES[3], while 0 or 5 gives "error index".
void SetLoadingDetail(int line) {
    static const std::array LINES{"连接服务器中...", "账号信息验证中...", "账号数据同步中...", "同步完成进入游戏..."};
    if (auto layer = loginLayer())
        layer->child<Label>("loading")->set(line >= 1 && line <= int(LINES.size()) ? LINES[size_t(line) - 1]
                                                                                   : "error index");
}

void showLoginProgress(bool underWay) {
    auto layer = loginLayer();
    if (!layer) return;
    layer->child("loadingLine")->visible = underWay;
    layer->child("startBlock")->visible = !underWay;
    if (device().ios) layer->child("notice")->visible = !underWay;

    // Removes the guard of an earlier call, so that guards don't pile up and touches pass again
    // once the progress is hidden.
    if (auto guard = layer->find("guard")) guard->remove();
    if (!underWay) return;
    SetLoadingDetail(1);
    if (!device().ios) cShowAds(1);
    auto guard = layer->add(make<Node>());
    guard->name = "guard";
    guard->size = layer->size;
    guard->blockTouches();
    // The callback gets a plain pointer, because a shared one would make the node keep itself
    // alive. The progress stays visible when the guard goes.
    guard->after(GUARD_SECONDS, [guard = guard.get()] { guard->remove(); });
}
