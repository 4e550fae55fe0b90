#include "social/mail_mgr.h"

#include "net/network_wait.h"
#include "net/replies.h"
#include "runtime/result_codes.h"
#include "social/friend_list.h"
#include "social/social_mgr.h"

void mailMgr::getOneMail(int64_t uid, Value claim, Value clientTag) const {
    ShowNetWorking();
    sendServer("getOneMail", uid, claim, clientTag);
}

void mailMgr::delOneMail(int64_t uid) const {
    ShowNetWorking();
    sendServer("delOneMail", uid);
}

void mailMgr::getAllMail(const std::vector<int64_t>& types) const {
    ShowNetWorking();
    sendServer("getAllMail", types);
}

void mailMgr::delAllMail(const std::vector<int64_t>& types) const {
    ShowNetWorking();
    sendServer("delAllMail", types);
}

void mailMgr::ReceiveAllPower() const {
    ShowNetWorking();
    sendServer("receiveAllPower");
}

void mailMgr::removeListed(const Value& extra) {
    for (int64_t n = 1; !at(extra, n).is_null(); ++n) delUnit(integer(at(extra, n)));
}

// ---- Lists of mails

std::optional<MailRecord> getCommonMailDataWithUID(int64_t uid) {
    const MailRecord* mail = GetMailMgr().getUnit(uid);
    return mail ? std::optional(*mail) : std::nullopt;
}

std::vector<MailRecord> getAllMailsWithType(const std::vector<int64_t>& types) {
    std::vector<MailRecord> mails;
    for (auto& [uid, mail] : GetMailMgr().units)
        if (std::ranges::count(types, mail.type) > 0) mails.push_back(mail);
    std::ranges::sort(mails, std::greater(), [](const MailRecord& mail) {
        return std::tuple(!(isTextMail(mail) && mailIsOpen(mail)), mail.send_time, mail.UID);
    });
    return mails;
}

int64_t getAllMailCount() {
    const auto gifts = int64_t(getAllMailsWithType({MAIL_TYPE_STAMINA}).size());
    return int64_t(GetMailMgr().units.size()) - std::max<int64_t>(gifts - getRemainStaminaReceiveCount().remaining, 0);
}

bool GetIsHaveMailByType(int64_t type) {
    return std::ranges::any_of(GetMailMgr().units, [&](auto& one) { return one.second.type == type; });
}

// ---- The server's answers to operations on mails

// Handles the server's answer to an operation on a mail. Shows the reason of a refusal here and not in the mail's
// window, because only one toast can be shown at a time.
static void mailHandled(int64_t error, const Value& extra, const MailRecord*) {
    const int64_t uid = integer(field(extra, "mailID"));
    // The server doesn't know the type of a mail that it has already deleted, so the client's record is used.
    const MailRecord* held = GetMailMgr().getUnit(uid);
    const int64_t type = integer(field(extra, "mailType"), held ? held->type : int64_t(MAIL_TYPE_SYS));
    if (error == ERROR_INDEX) GetMailMgr().delUnit(uid);
    switch (type) {
        case MAIL_TYPE_SYS:
        case MAIL_TYPE_SYS2:
        case MAIL_TYPE_DEL_FRINEND:
        case MAIL_TYPE_SYS3:
            if (error != 0) tellPlayer(error == ERROR_INDEX ? "该邮件已经不存在！" : "接受邮件未知错误!");
            return getOneMailCallback(error, extra);
        case MAIL_TYPE_FRIEND:
            refusedAcceptance(error);
            return acceptFriendCallback(error, extra);
        case MAIL_TYPE_STAMINA:
            refusedGift(error);
            return receivePowerCallback(error, extra);
        case MAIL_TYPE_HUNTTREASURE:
            refused(error, {{ERROR_KNOWN, "今日帮助次数已达上限"}, {ERROR_INDEX, "该邮件已经不存在！"}});
            return helpOthersHuntTreasureCallback(error, extra);
        default:
            logwarn("getOneMail: no screen takes a mail of type %lld", (long long)type);
    }
}

bool refusedAcceptance(int64_t error) {
    return refused(error, {{ERROR_INDEX, "该申请已处理"},
                           {IS_YOUR_FRIEND_ALREADY, "对方已经是你好友啦！"},
                           {IS_YOUR_FRIEND_FULL, "您的好友数量已经达到上限"},
                           {OTHERS_FRIENDS_FULL, "对方好友数量已经达到上限"}});
}

bool refusedGift(int64_t error) {
    return refused(error,
                   {{ERROR_INDEX, "该礼物已接收"}, {GIFTS_USED_UP, "今天收礼次数已用完"}, {NOT_A_FRIEND, "不是好友"}});
}

void loadMailMgr() {
    mailMgr::construct();
    for (const char* records : {"init", "newMail", "delOneMail2"}) mailMgr::registerNotify(records);
    mailMgr::registerNotify("getOneMail", mailHandled);
    mailMgr::registerNotify("delOneMail", [](int64_t error, const Value&, auto*) {
        if (!refused(error, {}, "错误代码")) delOneMailCallback();
    });
    mailMgr::registerNotify("getAllMail", [](int64_t error, const Value& extra, auto*) {
        if (refused(error)) return;
        GetMailMgr().removeListed(extra);
        getAllMailCallback(extra);
    });
    mailMgr::registerNotify("delAllMail", [](int64_t code, const Value& extra, auto*) {
        if (code == ALL_MAILS_DELETED) GetMailMgr().removeListed(extra);
        refuseeAllAddFriendCallback(code, extra);
    });
    mailMgr::registerNotify("receiveAllPower", [](int64_t error, const Value& extra, auto*) {
        if (!refusedGift(error)) GetMailMgr().removeListed(extra);
        receiveAllPowerCallback(error, extra);
    });
}
