#include "login/older_login.h"

#include "engine/label.h"
#include "login/login.h"
#include "login/login_errors.h"
#include "login/login_scene.h"
#include "runtime/openers.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
class CountdownView : public View {
public:
    CountdownView() : View("Login_03", "win01a", false) {
        on("menuhomepageSelector01_22", &CountdownView::close);
        repeatEvery(0, &CountdownView::step);
    }

private:
    void step() {
        static constexpr std::array PERCENTS{10, 20, 30, 40, 50, 60, 80, 100};
        if (shown < PERCENTS.size()) child<Label>("percent")->set(PERCENTS[shown]);
        if (shown++ == PERCENTS.size()) leaveForLogin();
    }
    size_t shown = 0;
};

class OlderAccountView : public View {
public:
    OlderAccountView() : View("Login_04", "win01c") {
        on("menuhomepageRemember", [this] { flip("isforget"); });
        on("menuhomepageAutoLogin", [this] { flip("isAutoLogin"); });
        on("menuhomepageSign", win01d);
        on("menuhomepageLgoin", &OlderAccountView::logIn);
        prefill();
    }

    void refresh() override {
        child<Button>("remember")->selected = remembers();
        child<Button>("autoLogin")->selected = LuaUserDefault.getBoolForKey("isAutoLogin", false);
    }
    void prefill() {
        if (!remembers()) return;
        const AccountPassword known = getAccountPsw();
        child<TextField>("account")->text = known.account;
        child<TextField>("password")->text = known.password;
    }

private:
    static bool remembers() { return !LuaUserDefault.getBoolForKey("isforget", false); }
    void opened() override {
        if (g_isLoginError) showTip("账号或密码输入有误", "cr");
    }
    void flip(const char* key) {
        LuaUserDefault.setBoolForKey(key, !LuaUserDefault.getBoolForKey(key, false));
        LuaUserDefault.flush();
        refresh();
    }
    void logIn() {
        g_isLoginError = false;
        const AccountPassword typed{child<TextField>("account")->text, child<TextField>("password")->text};
        if (typed.account.empty()) return showTip("请输入帐号");
        if (typed.password.empty()) return showTip("请输入密码");
        if (remembers()) setAccountPsw(typed);
        close();
    }
};

class QuickRegistrationView : public View {
public:
    QuickRegistrationView() : View("Login_05", "win01d") {
        on("menuhomepageSelector01_06", &QuickRegistrationView::submit);
    }

private:
    void submit(Button& button) {
        constexpr double LOCKED_SECONDS = 5;
        const AccountPassword typed{child<TextField>("account")->text, child<TextField>("password")->text};
        const std::string& again = child<TextField>("again")->text;
        if (typed.account.empty()) return showTip("请输入帐号");
        if (typed.password.empty()) return showTip("请输入密码");
        if (again.empty()) return showTip("请输入确认密码");
        if (again != typed.password) return showTip("两次密码输入不相同");
        RegisterAccount(
            typed.account, typed.password,
            [typed, answered = whileOpen(&QuickRegistrationView::onRegisterCallback)](int64_t code) mutable {
                // Remembers the account only if the server has accepted it, so a rejected name doesn't replace the
                // remembered account.
                if (code == ERROR_NONE) setAccountPsw(typed);
                answered(code);
            });
        button.enabled = false;
        after(LOCKED_SECONDS, [&button] { button.enabled = true; });
    }
    void onRegisterCallback(int64_t code) {
        if (code != ERROR_NONE) return showTip(loginErrorText(code));
        if (auto accounts = findView<OlderAccountView>()) accounts->prefill();
        close();
    }
};
}  // namespace

void win01a() { openView<CountdownView>(); }

void win01c() {
    if (g_client.IsInGame()) leaveForLogin();
    openView<OlderAccountView>();
}

void win01d() {
    if (g_client.IsInGame()) leaveForLogin();
    openView<QuickRegistrationView>();
}

void loadOlderLogin() {
    bindOpener("win01a", [](const Words&) { win01a(); });
    bindOpener("win01c", [](const Words&) { win01c(); });
    bindOpener("win01d", [](const Words&) { win01d(); });
}
