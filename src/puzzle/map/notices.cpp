// Notices that the map shows once: about rewards to claim, VIP passes, and a login through the chat service.
#include "dialogs/data_notices.h"
#include "login/live_update.h"
#include "login/version_check.h"
#include "net/connection.h"
#include "net/player.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/client_version.h"
#include "social/mail_contents.h"
#include "social/mail_mgr.h"

namespace puzzle {

// Shows the reward for updating the game, which only the newest client gets. A server without updates names no version.
void refrshVersionReward() {
    if (CheckNetConnected() && std::atoll(NEW_SERVER_VERSION.c_str()) <= SERVER_VERSION &&
        GetBasicInfo().CheckCodeVersion())
        Login08_init(true);
}

bool apologizeForVip() {
    const auto mails = getAllMailsWithType({MAIL_TYPE_SYS2});
    if (mails.empty()) return false;
    const MailRecord& mail = mails.front();
    showNotice({mailTitle(mail), "envelope", mailContents(mail).text, {}, "知道了"},
               [uid = mail.UID] { GetMailMgr().delOneMail(uid); });
    return true;
}

void showChatLoginNotices() {
    const std::string message = std::exchange(LoginWexinFlag, "");
    if (message == "2")
        return ShowLoginWexin(
            WEIXIN_NOTICE,
            "微信账号登录成功，由于您在游客模式下有游戏记录，建议您合并游戏数据，以免造成不必要的损失。");
    if (message == "3")
        LoginWexinCallBack.fillOnce([] {
            ShowLoginWexin(WEIXIN_NOTICE,
                           "登录微信帐号成功！如果您在不同设备（手机）上游戏，请注意联网保存每台设备的游戏记录，防止进"
                           "度互相冲突。");
        });
    if (!message.empty())
        return ShowLoginWexin(WEIXIN_NOTICE, "登录微信帐号成功！您在游客模式下的所有关卡均已同步到微信账号");

    if (g_client.GetLoginType() != LOGIN_TYPE_WECHAT || runningEvent(COOL_WEXIN_AWARD) || !CheckNetConnected()) return;
    ShowLoginWexin(WEIXIN_REWARD);
    WeXinAward();
    LoginWexinCallBack.fillOnce([] {
        if (runningEvent(COOL_WEXIN_AWARD)) jumpanimation({160, 240}, chatLoginAward());
    });
}

}  // namespace puzzle
