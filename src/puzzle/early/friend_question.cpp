// Asks the player to confirm one of four requests to a friend. Every answer closes the window, so that no request is
// sent twice.
#include "net/connection.h"
#include "puzzle/early/early_requests.h"
#include "puzzle/early/early_screens.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "social/social_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class FriendQuestionView : public View {
public:
    FriendQuestionView(FriendQuestion type, const FriendRecord& who) : View("Gui01.4", "pnlConfirm") {
        onConfirm("XCmenuhomepageSelector01_32", [id = who.FriendId] {
            sendPowerCallback.fillOnce(tellOfGift);
            GetSocialMgr().SendPower(id);
        });
        onConfirm("XCmenuhomepageSelector01_34", sendSetIsAcceptPowerRequest);
        // Friends can't fight each other in the match-3 mode. The buttons for it only show a message.
        for (const char* battle : {"XCmenuhomepageSelector01_36", "XCmenuhomepageSelector01_38"})
            onConfirm(battle, [] { showTip("好友对战暂未开放"); });
        for (const char* cancel : {"XCmenuhomepageSelector01_33", "XCmenuhomepageSelector01_35",
                                   "XCmenuhomepageSelector01_37", "XCmenuhomepageSelector01_39"})
            on(cancel, &View::close);

        for (int page = GIVE_POWER; page <= ACCEPT_BATTLE; ++page)
            child("page" + std::to_string(page))->visible = page == type;
        showPlayer(*this, who.FriendId, who.FriendName, who.FriendFace, 0);
        child("friend")->visible = type == GIVE_POWER;
        if (type == SEND_BATTLE)
            say("对战请求", "需要向 " + who.FriendName + " 发送对战请求吗？对方接收后同意对战请求，即可对战！！");
        else if (type == ACCEPT_BATTLE) say("对战请求", "同意接受 " + who.FriendName + "的对战请求吗？");
        else if (type == SWITCH_POWER && IsAcceptPower(GetBasicInfo().unit))
            say("拒收体力", "您确定要拒收好友赠送的体力？\n确定后好友将无法赠送体力给您！");
        else if (type == SWITCH_POWER) say("同意接收体力", "确定后将正常接收好友赠送的体力！");
    }

private:
    void say(const std::string& title, const std::string& words) {
        child<Label>("title")->set(title);
        child<Label>("words")->set(words);
    }

    void onConfirm(const std::string& handler, std::function<void()> send) {
        on(handler, [this, send] {
            if (!CheckNetConnected(true)) return;
            close();
            send();
        });
    }
};

}  // namespace

void win01_4_init(FriendQuestion type, const FriendRecord& who) { openView<FriendQuestionView>(type, who); }

}  // namespace puzzle
