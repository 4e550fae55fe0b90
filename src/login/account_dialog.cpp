#include "login/account_dialog.h"

#include "net/login.h"
#include "runtime/result_codes.h"
#include "ui/confirm.h"
#include "ui/toast.h"

static const char* const FAILED = "账号信息或密码输入有误，请重新输入";

void login0103Init(AccountDialogMode) {}
void login0103Close() {}
void Login0103_LoginSuccess() {}
void Login0103_LoginFailed() { showTip(FAILED); }
void Login0103_RegisterSuccess() { login0103Init(ACCOUNT_LOGIN); }
void Login0103_RegisterFailed() { showTip(FAILED); }

void showWeChatTips() {
    auto answer = [](int64_t bindAnswer) { SendAccountLoginRequest(g_client.GetLoginType(), bindAnswer); };
    showEnterTip(
        "主公，您在本区游客模式下已存在游戏记录，微信帐号登录后会将您游客模式下的游戏记录绑定到微信帐号，同时游客模式的游戏记录会清空."
        "\n您是否需要绑定微信帐号登录？",
        [answer] { answer(ERROR_LOGIN_VERIFY_3RD_DENY); },
        [answer] {
            Is_Bind_WeChat = true;
            answer(ERROR_LOGIN_VERIFY_3RD_BIND);
        });
}
