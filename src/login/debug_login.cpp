#include "login/debug_login.h"

#include "engine/handlers.h"
#include "engine/widgets.h"
#include "login/login.h"
#include "login/login_scene.h"
#include "runtime/openers.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {
constexpr size_t ID_LENGTH = 36;
// Each field is named like the key under which its text is kept.
constexpr const char *LOCAL_ID = "debugBasicUUID", *WECHAT_ID = "debugWeiXinUUID";

Ref<Layout> debugDialog;

void openDialog(const Words&) {
    debugDialog = openWindow("Gui999", "Gui999");
    for (const char* key : {LOCAL_ID, WECHAT_ID})
        debugDialog->child<TextField>(key)->text = LuaUserDefault.getStringForKey(key);
}

std::string keep(const char* key) {
    const std::string typed = debugDialog->child<TextField>(key)->text;
    LuaUserDefault.setStringForKey(key, typed);
    return typed;
}

void logInAsTyped(Node&) {
    const std::string local = keep(LOCAL_ID), weChat = keep(WECHAT_ID);
    LuaUserDefault.flush();
    debugDialog->remove();
    auto wrong = [](const std::string& id) { return !id.empty() && id.size() != ID_LENGTH; };
    if (wrong(local)) return showTip("本地UUID错误!");
    if (wrong(weChat)) return showTip("微信UUID错误!");
    if (local.empty()) return showTip("必须填写本地UUIID!");
    g_client.status.deviceUUIDNew = local;
    showLoginProgress(true);
    startLogin(weChat.empty() ? LOGIN_TYPE_GUEST : LOGIN_TYPE_WECHAT, weChat);
}
}  // namespace

void loadDebugLogin() {
    bindHandler("XCMenu999_1", logInAsTyped);
    bindHandler("XCMenu999_2", [](Node&) { debugDialog->remove(); });
    bindOpener("Gui999", openDialog);
}
