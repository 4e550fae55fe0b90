#include "login/account_dialog.h"

#include "host/chat_service.h"
#include "host/digest.h"
#include "login/login.h"
#include "login/login_errors.h"
#include "login/login_scene.h"
#include "runtime/declared.h"
#include "runtime/result_codes.h"
#include "runtime/screen_adapt.h"
#include "runtime/word_filter.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
constexpr size_t LONGEST = 30;  // the most bytes of an account's name or password
constexpr const char* REFUSED = "账号信息或密码输入有误，请重新输入";

struct AccountDialog {
    int openCount = 0;                    // how often the dialog was opened since the login scene appeared
    std::string strAccount, strPassword;  // the account and password of the latest registration
};
Declared<AccountDialog> login0103Data;

// Returns true if the account's name can't be sent, and shows the reason.
bool unfitAccount(const std::string& account) {
    const char* why = account.empty()            ? "请输入账号"
                      : account.size() > LONGEST ? "错误的账号"
                      : CheckIsBadWords(account) ? "名字不能包含敏感词"
                                                 : nullptr;
    if (why) showTip(why);
    return why;
}
bool unfitPassword(const std::string& password) {
    const char* why = password.empty() ? "请输入密码" : password.size() > LONGEST ? "错误的密码" : nullptr;
    if (why) showTip(why);
    return why;
}

class AccountView : public View {
public:
    explicit AccountView(AccountDialogMode mode) : View("Login_01.03", "login0103Table.gamelayer", false) {
        z = 10;
        AdaptGameLayer(*this);
        for (const char* toLogin : {"Login0103_01", "Login0103_04"}) on(toLogin, [this] { show(ACCOUNT_LOGIN); });
        for (const char* toRegister : {"Login0103_05", "Login0103_07"})
            on(toRegister, [this] { show(ACCOUNT_REGISTER); });
        on("Login0103_02", &AccountView::playAsGuest);
        on("Login0103_03", loginThroughWeChat);
        on("Login0103_06", &AccountView::logIn);
        on("Login0103_08", &AccountView::registerAccount);
        // Tapping a password field clears it.
        for (int secret : {2, 4, 5})
            child<TextField>("field" + std::to_string(secret))->onOpen = [this, secret] { entry(secret).clear(); };

        show(mode);
        if (++login0103Data->openCount == 1 && mode == ACCOUNT_LOGIN && !userAccount.empty() && !userPassword.empty())
            offerLogin(std::exchange(userAccount, ""), std::exchange(userPassword, ""));
    }

    void offerLogin(const std::string& account, const std::string& password) {
        entry(1) = account;
        entry(2) = password;
        show(ACCOUNT_LOGIN);
    }

private:
    std::string& entry(int n) { return child<TextField>("field" + std::to_string(n))->text; }

    void show(AccountDialogMode mode) {
        child("login")->visible = mode == ACCOUNT_LOGIN;
        child("register")->visible = mode == ACCOUNT_REGISTER;
    }

    void playAsGuest() {
        close();
        login_Type = LOGIN_TYPE_GUEST;
        refreshButton();
    }

    void logIn() {
        const std::string account = entry(1), password = entry(2);
        if (unfitAccount(account) || unfitPassword(password)) return;
        userAccount = account;
        userPassword = password;
        startLogin(LOGIN_TYPE_ACCPASS, getUUIDString(account), password);
    }

    void registerAccount() {
        const std::string account = entry(3), password = entry(4), again = entry(5);
        if (unfitAccount(account) || unfitPassword(password) || unfitPassword(again)) return;
        if (password != again) return showTip("请输入一样的密码");
        login0103Data->strAccount = account;
        login0103Data->strPassword = password;
        AccountRegister(account, password);
    }
};
}  // namespace

void login0103Init(AccountDialogMode mode) { openView<AccountView>(mode); }
void login0103Close() { closeView<AccountView>(); }

void Login0103_LoginSuccess() {
    login0103Close();
    login_Type = LOGIN_TYPE_ACCPASS;
}
void Login0103_LoginFailed(int64_t code) {
    const bool mistyped = code == LUMEX_PWD_ERROR || code == LUMEX_ACCOUNT_UNEXIST;
    showTip(mistyped ? REFUSED : loginErrorText(code));
}

void Login0103_RegisterSuccess() {
    if (auto view = findView<AccountView>()) view->offerLogin(login0103Data->strAccount, login0103Data->strPassword);
}
void Login0103_RegisterFailed(int64_t code) { showTip(loginErrorText(code)); }
