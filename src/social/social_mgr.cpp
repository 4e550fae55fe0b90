#include "social/social_mgr.h"

#include "net/player.h"
#include "net/replies.h"
#include "profile/cooldown.h"
#include "runtime/client_version.h"
#include "social/mail_mgr.h"
#include "social/wechat_friend_mgr.h"

void socialMgr::MakeFriend(int64_t id, Value tab, Value row) const {
    if (GetCooldownMgr().GetCoolDownInfoByID(id)) return tellPlayer("请求已发送");
    if (isFriendFull()) return tellPlayer("您的好友数量已满，无法发送请求！");
    ask("makeFriend", id, tab, row);
}

void socialMgr::MakeIntimate(int64_t id) const {
    if (id == g_client.GetPlayerId()) return tellPlayer("您不能添加自己为密友！");
    if (units.contains(id) && units.at(id).Intimate == 1) return tellPlayer("您所加的好友已经是密友！");
    const bool allClose = std::ranges::none_of(units, [](auto& one) { return one.second.Intimate == 0; });
    if (allClose && isFriendFull()) return tellPlayer("密友已经到达上限！");
    sendServer("makeIntimate", id);
}

void socialMgr::AcceptFriend(int64_t mail) const { GetMailMgr().getOneMail(mail); }
void socialMgr::RefuseeAllAddFriend() const { GetMailMgr().delAllMail({MAIL_TYPE_FRIEND}); }
void socialMgr::ReceivePower(int64_t mail) const { GetMailMgr().getOneMail(mail); }
void socialMgr::ReceiveAllPower() const { GetMailMgr().ReceiveAllPower(); }

void socialMgr::AcceptAllAddFriend(const std::vector<int64_t>& mails) const {
    Value applications = Value::array();
    for (int64_t uid : mails)
        if (const MailRecord* mail = GetMailMgr().getUnit(uid))
            applications.push_back({{"UID", uid}, {"sender", mail->sender}});
    ask("acceptAllAddFriend", applications);
}

// ---- The server's answers to operations on friends

static void renewOutsideProfiles() { weChatFriendMgr::current().updateList(); }

static const char* applicationTip(int64_t code) {
    switch (code) {
        case SEND_MAKE_SUCC:
            return "成功发送请求！";
        case ERROR_MAKE_ALREADY:
            return "请求已发送!";
        case MAKE_FRIEND_WITH_SELF:
            return "无法加自己为好友哦！";
        case IS_YOUR_FRIEND_ALREADY:
            return "对方已经是你好友啦！";
        case IS_YOUR_FRIEND_FULL:
            return "您的好友数量已经达到上限！";
        default:
            return "添加好友失败！";
    }
}

void loadSocialMgr() {
    socialMgr::construct();
    struct FriendAnswer {
        const char* operation;
        Slot<int64_t, Value>* slot;
        bool changesList = false;
        void (*first)(int64_t error, const Value& extra) = nullptr;
    };
    const FriendAnswer answers[] = {
        {"init", nullptr, true},
        {"getList", &getFriendListCallback, true},
        {"queryPlayer", &searchPlayerCallback},
        {"recommandFriend", &recommandFriendCallback},
        {"getFriendDetails", &getFriendDetailsCallback},
        {"makeFriend", &makeFriendCallback, false,
         [](int64_t code, const Value&) { tellPlayer(applicationTip(code)); }},
        {"makeIntimate", nullptr, false,
         [](int64_t code, const Value&) {
             if (code == INTIMATE_NOBODY && DebugMode) tellPlayer("playerId不存在！");
             if (code == 0) renewOutsideProfiles();
         }},
        {"acceptFriend", &acceptFriendCallback, true},
        {"acceptAllAddFriend", &acceptAllAddFriendCallback, true,
         [](int64_t code, const Value& mails) {
             if (code == 0) GetMailMgr().removeListed(mails);
         }},
        {"delFriend", &deleteFriendCallback, true},
        {"delFriends", &deleteFriendCallback, true},
        {"passiveDelFriend", nullptr, true},
        {"sendPower", &sendPowerCallback},
        {"sendAllPower", &sendAllPowerCallback},
    };
    for (const FriendAnswer& answer : answers)
        socialMgr::registerNotify(answer.operation, [answer](int64_t error, const Value& extra, auto*) {
            if (answer.first) answer.first(error, extra);
            if (answer.changesList) renewOutsideProfiles();
            if (answer.slot) (*answer.slot)(error, extra);
        });
}
