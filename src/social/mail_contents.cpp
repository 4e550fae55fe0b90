#include "social/mail_contents.h"

#include "runtime/game_clock.h"
#include "shop/mall.h"

std::string mailTitle(const MailRecord& mail) {
    std::string title = mail.title;
    if (title == "special") title = readSpecialMail(mail.content).title;
    else if (title.empty() && mail.type == MAIL_TYPE_DEL_FRINEND) title = "解除好友关系邮件";
    else if (title.empty()) title = mailContents(mail).title;
    return title.empty() ? "系统邮件" : title;
}

SpecialMail mailContents(const MailRecord& mail) {
    if (mail.type == MAIL_TYPE_DEL_FRINEND) return {.text = "玩家" + mail.sender_name + "与你解除了好友关系"};
    if (mail.type != MAIL_TYPE_SYS) return {.text = mail.content};
    if (mail.title == "special") return readSpecialMail(mail.content);

    SpecialMail contents;
    if (const GiftRow* gift = giftWithId(mail.itemId)) {
        contents = {gift->title, gift->content, gift->rewards};
        std::ranges::stable_partition(contents.rewards, [](const Reward& reward) { return reward.id != 0; });
    } else {
        if (kindOfId(mail.itemId) != NOTHING)
            contents.rewards.push_back({mail.itemId, std::max<int64_t>(mail.item_count, 1)});
        if (mail.money) contents.rewards.push_back({MONEY, mail.money});
        if (mail.gold) contents.rewards.push_back({GOLD, mail.gold});
    }
    if (!mail.title.empty()) contents.title = mail.title;
    if (!mail.content.empty()) contents.text = mail.content;
    return contents;
}

std::string mailTimeText(int64_t time) { return dateText(time, "%Y-%m-%d  %H:%M:%S"); }
