#include "login/account_dialog.h"

#include "net/login.h"
#include "runtime/result_codes.h"
#include "ui/confirm.h"
#include "ui/toast.h"

static const char* const FAILED = "账号信息或密码输入有误，请重新输入";

void login0103Init(AccountDialogMode) {}
void Login0103_LoginSuccess() {}
void Login0103_LoginFailed() { showTip(FAILED); }
void Login0103_RegisterSuccess() { login0103Init(ACCOUNT_LOGIN); }
void Login0103_RegisterFailed() { showTip(FAILED); }

void showWeChatTips() {
    ShowJustTip("检测到本设备的游客存档，是否绑定到当前账号？", [] {
        Is_Bind_WeChat = true;
        SendAccountLoginRequest(g_client.GetLoginType(), ERROR_LOGIN_VERIFY_3RD_BIND);
    });
}
