#include "login/login_scene.h"

#include "engine/handlers.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "home/main_scene.h"
#include "login/first_login.h"
#include "net/login.h"
#include "profile/basic_info.h"
#include "puzzle/level_record.h"
#include "runtime/declared.h"
#include "runtime/log.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

namespace {
ServerInfo chosen;

NodePtr loginLayer() {
    auto scene = SceneTable["loadScene"].lock();
    return scene ? scene->children().front() : nullptr;
}

void showStart(bool ready) {
    auto layer = loginLayer();
    if (!layer) return;
    layer->child("start")->visible = ready;
    layer->child("loading")->visible = !ready;
}
}  // namespace

void loadLoginScene() {
    bindHandler("menuhomepageSelector01_01", [](Node&) {
        showStart(false);
        SetLoadingDetail(1);
        startLogin(LOGIN_TYPE_GUEST);
    });
}

void win01b_init(bool first) {
    if (!first) {
        DeclaredBase::resetAll();
        LuaUserDefault.resetPath();
    }
    auto layer = loginLayer();
    if (!layer) return;
    layer->child<Label>("server")->set(GetCurrServerInfo().name);
    showStart(true);
}

void SetLoadingDetail(int line) {
    static const std::array LINES{"连接服务器中...", "账号信息验证中...", "账号数据同步中...", "同步完成进入游戏..."};
    if (line < 1 || line > int(LINES.size())) return dlog("index error");
    if (auto layer = loginLayer()) layer->child<Label>("loading")->set(LINES[size_t(line - 1)]);
}

void restoreLoginScreen() { showStart(true); }

ServerInfo GetCurrServerInfo() { return chosen; }
void chooseServer(const ServerInfo& server) {
    chosen = server;
    SetAccountAddr(server.host, server.port);
}

void EnterGameScene() {
    if (g_client.IsInGame()) return;
    g_client.GoToGame();
    uploadLevelRecord();
    LuaUserDefault.resetPath(g_client.GetPlayerId());
    if (GetBasicInfo().unit.RookieStep == 0) selectHeadScene();
    else gotoMainScene();
}
