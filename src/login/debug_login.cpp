#include "login/debug_login.h"

#include "login/login.h"
#include "login/login_scene.h"
#include "runtime/openers.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
constexpr size_t ID_LENGTH = 36;
// The names of the input fields, which are also the settings' keys for their texts.
constexpr const char *LOCAL_ID = "debugBasicUUID", *WECHAT_ID = "debugWeiXinUUID";

class DebugLoginView : public View {
public:
    DebugLoginView() : View("Gui999", "Gui999") {
        on("XCMenu999_1", &DebugLoginView::logInAsTyped);
        on("XCMenu999_2", &View::close);
        for (const char* key : {LOCAL_ID, WECHAT_ID}) child<TextField>(key)->text = LuaUserDefault.getStringForKey(key);
    }

private:
    std::string keep(const char* key) {
        const std::string typed = child<TextField>(key)->text;
        LuaUserDefault.setStringForKey(key, typed);
        return typed;
    }

    void logInAsTyped() {
        const std::string local = keep(LOCAL_ID), weChat = keep(WECHAT_ID);
        LuaUserDefault.flush();
        close();
        auto wrong = [](const std::string& id) { return !id.empty() && id.size() != ID_LENGTH; };
        if (wrong(local)) return showTip("本地UUID错误!");
        if (wrong(weChat)) return showTip("微信UUID错误!");
        if (local.empty()) return showTip("必须填写本地UUIID!");
        g_client.status.deviceUUIDNew = local;
        showLoginProgress(true);
        startLogin(weChat.empty() ? LOGIN_TYPE_GUEST : LOGIN_TYPE_WECHAT, weChat);
    }
};
}  // namespace

void loadDebugLogin() {
    bindOpener("Gui999", [](const Words&) { openView<DebugLoginView>(); });
}
