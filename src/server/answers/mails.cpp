#include "server/answers/mails.h"

#include "server/answers.h"
#include "server/answers/friends.h"
#include "shop/mall.h"
#include "social/friend_limits.h"
#include "social/special_mail.h"

MailRecord& sendMail(ServerPlayer& player, MailRecord mail) {
    Value& last = player.notes["lastMail"];
    last = integer(last) + 1;
    mail.UID = integer(last);
    mail.send_time = serverNow();
    return player.mails.add(mail);
}

void sendRewards(ServerPlayer& player, const std::string& title, const std::string& text, std::vector<Reward> rewards) {
    for (Reward& reward : rewards)
        if (reward.kind == "instanceCoin") reward = {"goods", CoinGoodsID.instanceCoin, reward.count};
    MailRecord mail;
    mail.type = MAIL_SYSTEM;
    mail.sender_name = "系统";
    mail.title = "special";
    mail.content = writeSpecialMail({title, text, std::move(rewards)});
    sendMail(player, mail);
}

// ---- What the player does with them

namespace {

bool isSystemMail(const MailRecord& mail) {
    return mail.type == MAIL_SYSTEM || mail.type == MAIL_TEXT || mail.type == MAIL_UNLISTED_GIFT;
}

void payMail(Request& request, const MailRecord& mail) {
    if (mail.title == "special") return request.reward(readSpecialMail(mail.content).rewards);
    if (const GiftRow* gift = giftWithId(mail.itemId)) return request.reward(gift->rewards);
    if (mail.itemId)
        request.reward(std::string(kindOfId(mail.itemId)), mail.itemId, std::max<int64_t>(mail.item_count, 1));
    request.reward("money", 0, mail.money);
    request.reward("gold", 0, mail.gold);
}

// The client drops a mail that can't be handled, so it goes here, too.
int64_t handleMail(Request& request, const MailRecord& mail) {
    constexpr int64_t NONE_LEFT = 7, NO_FRIEND = 8, GIFT = 2, HELPS_A_DAY = 5, HELP_CARD = 520007;
    ServerPlayer& player = request.player;
    if (mail.type == MAIL_APPLICATION) return becomeFriends(request.server, player, mail.sender);
    if (mail.type == MAIL_GIFT) {
        if (!player.friends.has(mail.sender)) return NO_FRIEND;
        int64_t& received = player.today(COOL_EVENT_RECEIVE_STAMINA).Flag[0];
        if (received >= GetGiftCountWith(int64_t(player.friends.all().size()))) return NONE_LEFT;
        ++received;
        request.reward("stamina", 0, GIFT);
    }
    if (mail.type == MAIL_HUNT_HELP) {
        int64_t& helps = player.event(COOL_HUNT_HELP_OTHERS, COOLDOWN_INFI).Flag[0];
        if (helps >= HELPS_A_DAY) return ERROR_KNOWN;
        ++helps;
        request.reward("goods", HELP_CARD, 1);
    }
    return 0;
}

void getOneMail(Request& request) {
    const int64_t uid = request.integer(1);
    const MailRecord* found = request.player.mails.read(uid);
    request.extra = {{"mailID", uid}, {"clientTag", request.argument(3)}, {"delMail", true}};
    if (!found) {
        request.code = ERROR_INDEX;
        return;
    }
    const MailRecord mail = *found;
    request.own = uid;
    request.extra["mailType"] = mail.type;
    if (!isSystemMail(mail) && mail.type != MAIL_FRIEND_LOST) {
        request.code = handleMail(request, mail);
    } else if (flag(request.argument(2))) {
        payMail(request, mail);
    } else {
        request.extra["delMail"] = false;
        request.player.mails[uid].open_time = request.now;
        return;
    }
    request.player.mails.remove(uid);
}

void delOneMail(Request& request) {
    request.need(request.player.mails.has(request.integer(1)), ERROR_INDEX);
    request.player.mails.remove(request.integer(1));
}

// The answer lists the mails by position, beside the rewards.
void handleAll(Request& request, const std::function<bool(const MailRecord&)>& wanted,
               const std::function<bool(const MailRecord&)>& handle) {
    std::vector<MailRecord> mails;
    for (auto& [uid, mail] : request.player.mails.all())
        if (wanted(mail)) mails.push_back(mail);
    int n = 0;
    for (const MailRecord& mail : mails) {
        if (!handle(mail)) continue;
        request.player.mails.remove(mail.UID);
        request.extra[std::to_string(++n)] = mail.UID;
    }
}

bool isListed(const Request& request, int64_t type) {
    const Value& types = request.table(1);
    return std::any_of(types.begin(), types.end(), [&](const Value& one) { return integer(one) == type; });
}

void getAllMail(Request& request) {
    handleAll(
        request, [&](const MailRecord& mail) { return isSystemMail(mail) && isListed(request, mail.type); },
        [&](const MailRecord& mail) { return payMail(request, mail), true; });
    request.extra.emplace("rewardTab", Value::object());
}

void receiveAllPower(Request& request) {
    handleAll(
        request, [](const MailRecord& mail) { return mail.type == MAIL_GIFT; },
        [&](const MailRecord& mail) { return handleMail(request, mail) == 0; });
    request.extra.emplace("rewardTab", Value::object());
}

void delAllMail(Request& request) {
    constexpr int64_t DONE = 1;
    handleAll(
        request, [&](const MailRecord& mail) { return isListed(request, mail.type); },
        [](const MailRecord&) { return true; });
    request.code = DONE;
}

}  // namespace

void loadMailAnswers() {
    answer(SYS_MAIL, "getOneMail", getOneMail);
    answer(SYS_MAIL, "delOneMail", delOneMail);
    answer(SYS_MAIL, "getAllMail", getAllMail);
    answer(SYS_MAIL, "receiveAllPower", receiveAllPower);
    answer(SYS_MAIL, "delAllMail", delAllMail);
}
