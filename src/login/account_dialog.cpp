#include "login/account_dialog.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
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
#include "ui/window_stack.h"

namespace {
constexpr size_t LONGEST = 30;  // bytes
constexpr const char* REFUSED = "账号信息或密码输入有误，请重新输入";

struct AccountDialog {
    int openCount = 0;  // since the login scene was entered
    AccountDialogMode mode = ACCOUNT_LOGIN;
    std::string strAccount, strPassword;  // of the last registration
};
Declared<AccountDialog> login0103Data;
Ref<Layout> dialog;

std::string& entry(int n) { return dialog->child<TextField>("field" + std::to_string(n))->text; }

void show(AccountDialogMode mode) {
    login0103Data->mode = mode;
    dialog->child("login")->visible = mode == ACCOUNT_LOGIN;
    dialog->child("register")->visible = mode == ACCOUNT_REGISTER;
}

// True, with the reason said, for an entry that can't be sent.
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

void logIn(Node&) {
    const std::string account = entry(1), password = entry(2);
    if (unfitAccount(account) || unfitPassword(password)) return;
    userAccount = account;
    userPassword = password;
    startLogin(LOGIN_TYPE_ACCPASS, getUUIDString(account), password);
}

void registerAccount(Node&) {
    const std::string account = entry(3), password = entry(4), again = entry(5);
    if (unfitAccount(account) || unfitPassword(password) || unfitPassword(again)) return;
    if (password != again) return showTip("请输入一样的密码");
    login0103Data->strAccount = account;
    login0103Data->strPassword = password;
    AccountRegister(account, password);
}
}  // namespace

void login0103Init(AccountDialogMode mode) {
    login0103Close();
    ++login0103Data->openCount;
    auto layer = loadLayout("Login_01.03");
    dialog = layer;
    layer->blockTouches();
    AdaptGameLayer(*layer);
    stackWindow(*layer, "login0103Table.gamelayer", {}, false);
    // A password is always typed anew.
    for (int masked : {2, 4, 5}) {
        auto field = layer->child<TextField>("field" + std::to_string(masked));
        field->onOpen = [field = field.get()] { field->text.clear(); };
    }
    show(mode);
    if (mode == ACCOUNT_LOGIN && login0103Data->openCount == 1 && !userAccount.empty() && !userPassword.empty()) {
        entry(1) = std::exchange(userAccount, "");
        entry(2) = std::exchange(userPassword, "");
    }
    director().scene()->add(layer, 10);
}

void login0103Close() {
    if (auto open = dialog.lock()) open->remove();
}

void Login0103_LoginSuccess() {
    login0103Close();
    login_Type = LOGIN_TYPE_ACCPASS;
}
void Login0103_LoginFailed(int64_t code) {
    const bool mistyped = code == LUMEX_PWD_ERROR || code == LUMEX_ACCOUNT_UNEXIST;
    showTip(mistyped ? REFUSED : loginErrorText(code));
}

void Login0103_RegisterSuccess() {
    if (!dialog) return;
    entry(1) = login0103Data->strAccount;
    entry(2) = login0103Data->strPassword;
    show(ACCOUNT_LOGIN);
}
void Login0103_RegisterFailed(int64_t code) { showTip(loginErrorText(code)); }

void loadAccountDialog() {
    for (const char* toLogin : {"Login0103_01", "Login0103_04"})
        bindHandler(toLogin, [](Node&) { show(ACCOUNT_LOGIN); });
    for (const char* toRegister : {"Login0103_05", "Login0103_07"})
        bindHandler(toRegister, [](Node&) { show(ACCOUNT_REGISTER); });
    bindHandler("Login0103_02", [](Node&) {
        login0103Close();
        login_Type = LOGIN_TYPE_GUEST;
        refreshButton();
    });
    bindHandler("Login0103_03", [](Node&) { loginThroughWeChat(); });
    bindHandler("Login0103_06", logIn);
    bindHandler("Login0103_08", registerAccount);
}
