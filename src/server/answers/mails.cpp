#include "server/answers/mails.h"

#include "home/mine/mine_rules.h"
#include "items/goods_record.h"
#include "puzzle/puzzle_player.h"
#include "server/answers.h"
#include "server/answers/friends.h"
#include "server/answers/mine.h"
#include "server/limits.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "shop/mall.h"
#include "social/friend_limits.h"
#include "social/special_mail.h"

namespace {
struct MailNotes {
    int64_t last = 0;  // the id of the player's newest mail
    static void registerKeys(Keys<MailNotes>& keys) { keys.registerKey("lastMail", &MailNotes::last); }
};
}  // namespace

MailRecord& sendMail(ServerPlayer& player, MailRecord mail) {
    mail.UID = ++player.notes.of<MailNotes>().last;
    mail.send_time = serverNow();
    return player.mails.add(mail);
}

MailRecord& sendRewards(ServerPlayer& player, const std::string& title, const std::string& text,
                        std::vector<Reward> rewards) {
    for (Reward& reward : rewards)
        if (reward.kind == INSTANCE_COIN) reward = {CoinGoodsID.instanceCoin, reward.count};
    MailRecord mail;
    mail.type = MAIL_TYPE_SYS;
    mail.sender_name = "系统";
    mail.title = "special";
    mail.content = writeSpecialMail({title, text, std::move(rewards)});
    return sendMail(player, mail);
}

void removeMailsFrom(ServerPlayer& player, int64_t sender, int64_t type) {
    std::vector<int64_t> found;
    for (auto& [uid, mail] : player.mails.all())
        if (mail.sender == sender && mail.type == type) found.push_back(uid);
    for (int64_t uid : found) player.mails.remove(uid);
}

void sendMailFrom(const PlayerProfile& sender, ServerPlayer& player, int64_t type) {
    if (type != MAIL_TYPE_STAMINA) removeMailsFrom(player, sender.id, type);
    MailRecord mail{.sender = sender.id, .sender_name = sender.name, .type = type};
    mail.setSenderLooks({sender.face});
    if (type == MAIL_TYPE_FRIEND) {
        // If too many friend requests wait, a new one replaces the oldest. So strangers can't fill the mailbox.
        std::vector<int64_t> waiting;
        for (auto& [uid, kept] : player.mails.all())
            if (kept.type == type) waiting.push_back(uid);
        if (waiting.size() >= MOST_APPLICATIONS) player.mails.remove(std::ranges::min(waiting));
        mail.setSenderLooks({sender.face, sender.level, sender.strength, sender.lastLogin});
    }
    sendMail(player, mail);
}

// ---- Reading, claiming and deleting mails

namespace {

bool isSystemMail(const MailRecord& mail) {
    return mail.type == MAIL_TYPE_SYS || mail.type == MAIL_TYPE_SYS2 || mail.type == MAIL_TYPE_SYS3;
}

// Gives the player the rewards in a system mail. The game itself sends only mails with the title "special". People who
// host a server can also send the other forms.
void payMail(Request& request, const MailRecord& mail) {
    if (isTextMail(mail)) return;
    if (mail.title == "special") return request.reward(readSpecialMail(mail.content).rewards);
    if (const GiftRow* gift = giftWithId(mail.itemId)) return request.reward(gift->rewards);
    if (kindOfId(mail.itemId) != NOTHING) request.reward({mail.itemId, std::max<int64_t>(mail.item_count, 1)});
    request.reward({MONEY, mail.money});
    request.reward({GOLD, mail.gold});
}

int64_t receiveGift(Request& request, const MailRecord& mail) {
    constexpr int64_t ENERGY = 2, COINS = 20;
    ServerPlayer& player = request.player;
    if (!player.friends.has(mail.sender)) return NOT_A_FRIEND;
    int64_t& received = player.today(COOL_EVENT_RECEIVE_STAMINA).value();
    if (received >= GetGiftCountWith(int64_t(player.friends.all().size()))) return GIFTS_USED_UP;
    ++received;
    request.reward({STAMINA, ENERGY});
    if (!puzzle::isPuzzlePlayer(request.player.basic.read())) request.reward({MONEY, COINS});
    return 0;
}

int64_t answerCallForHelp(Request& request, const MailRecord& mail) {
    int64_t& helps = request.player.event(COOL_HUNT_HELP_OTHERS, COOLDOWN_INFI).value();
    if (helps >= HUNT_HELPS_A_DAY) return ERROR_KNOWN;
    ++helps;
    request.reward({HUNT_HELP_CARD, 1});
    if (ServerPlayer* hunter = request.server.player(mail.sender)) helpWithHunt(*hunter, request.player.id);
    return 0;
}

void getOneMail(Request& request) {
    const int64_t uid = request.integer(1);
    request.extra = {{"mailID", uid}, {"clientTag", request.integer(3, 0)}, {"delMail", true}};
    if (!request.player.mails.has(uid)) return void(request.code = ERROR_INDEX);
    const MailRecord mail = *request.player.mails.read(uid);
    request.own = uid;
    request.extra["mailType"] = mail.type;

    bool stays = false;
    if (mail.type == MAIL_TYPE_FRIEND) request.code = becomeFriends(request.server, request.player, mail.sender);
    else if (mail.type == MAIL_TYPE_STAMINA) request.code = receiveGift(request, mail);
    else if (mail.type == MAIL_TYPE_HUNTTREASURE) request.code = answerCallForHelp(request, mail);
    else if (flag(request.argument(2))) payMail(request, mail);
    else stays = true;
    if (stays && mail.open_time == 0) request.player.mails[uid].open_time = request.now;

    // A mail stays in the mailbox if a limit has kept the player from claiming it, such as a full list of friends. The
    // player can then try again on another day.
    for (int64_t limit : {IS_YOUR_FRIEND_FULL, OTHERS_FRIENDS_FULL, GIFTS_USED_UP, int64_t(ERROR_KNOWN)})
        stays |= request.code == limit;
    request.extra["delMail"] = !stays;
    if (!stays) request.player.mails.remove(uid);
}

// Deleting a friend request refuses it. The applicant can then send another one.
void refuseApplication(Request& request, const MailRecord& mail) {
    if (mail.type == MAIL_TYPE_FRIEND) applicationAnswered(request.server, mail.sender, request.player.id);
}

void delOneMail(Request& request) {
    const MailRecord* mail = request.player.mails.read(request.integer(1));
    request.need(mail && (isTextMail(*mail) || mail->type == MAIL_TYPE_FRIEND), ERROR_INDEX);
    refuseApplication(request, *mail);
    request.player.mails.remove(mail->UID);
}

// Answers a request to claim or delete many mails at once. Calls `handle` for each mail that is `wanted`, and removes
// the mail if this succeeds. The answer lists the removed mails' ids beside the rewards.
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
        [&](const MailRecord& mail) {
            if (isTextMail(mail) && mail.open_time == 0)
                return false;  // a letter that the player hasn't read yet stays
            return payMail(request, mail), true;
        });
    request.sumUpRewards();
    request.extra.emplace("rewardTab", Value::object());
}

void receiveAllPower(Request& request) {
    int64_t refusal = 0;
    handleAll(
        request, [](const MailRecord& mail) { return mail.type == MAIL_TYPE_STAMINA; },
        [&](const MailRecord& mail) { return (refusal = receiveGift(request, mail)) == 0; });
    request.need(refusal == 0 || !request.extra.empty(), refusal);
    request.sumUpRewards();
    request.extra.emplace("rewardTab", Value::object());
}

void delAllMail(Request& request) {
    handleAll(
        request, [&](const MailRecord& mail) { return isListed(request, mail.type); },
        [&](const MailRecord& mail) { return refuseApplication(request, mail), true; });
    request.code = ALL_MAILS_DELETED;
}

}  // namespace

void loadMailAnswers() {
    answer(SYS_MAIL, "getOneMail", getOneMail, BOTH_GAMES);
    answer(SYS_MAIL, "delOneMail", delOneMail, BOTH_GAMES);
    answer(SYS_MAIL, "getAllMail", getAllMail, BOTH_GAMES);
    answer(SYS_MAIL, "receiveAllPower", receiveAllPower, BOTH_GAMES);
    answer(SYS_MAIL, "delAllMail", delAllMail, BOTH_GAMES);
}
