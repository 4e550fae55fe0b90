#include "server/mails.h"

#include "social/special_mail.h"

MailRecord& sendMail(ServerPlayer& player, MailRecord mail) {
    Value& last = player.notes["lastMail"];
    last = integer(last) + 1;
    mail.UID = integer(last);
    mail.send_time = serverNow();
    return player.mails.add(mail);
}

void sendRewards(ServerPlayer& player, const std::string& title, const std::string& text, std::vector<Reward> rewards) {
    constexpr int64_t TRIAL_COIN = 540009;
    for (Reward& reward : rewards)
        if (reward.kind == "instanceCoin") reward = {"goods", TRIAL_COIN, reward.count};
    MailRecord mail;
    mail.type = MAIL_SYSTEM;
    mail.sender_name = "系统";
    mail.title = "special";
    mail.content = writeSpecialMail({title, text, std::move(rewards)});
    sendMail(player, mail);
}
