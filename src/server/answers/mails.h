// The player's mails.
#pragma once

#include "runtime/reward_table.h"
#include "server/player.h"

enum MailType {
    MAIL_APPLICATION = 1,
    MAIL_GIFT,
    MAIL_SYSTEM,
    MAIL_TEXT = 5,
    MAIL_FRIEND_LOST,
    MAIL_UNLISTED_GIFT,
    MAIL_HUNT_HELP
};

MailRecord& sendMail(ServerPlayer& player, MailRecord mail);
// One with rewards. Pieces and heroes can't travel by mail.
void sendRewards(ServerPlayer& player, const std::string& title, const std::string& text, std::vector<Reward> rewards);
