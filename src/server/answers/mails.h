// Sends mails to players and removes them.
#pragma once

#include "runtime/reward_table.h"
#include "server/player.h"
#include "social/mail_record.h"

struct PlayerProfile;

MailRecord& sendMail(ServerPlayer& player, MailRecord mail);
// Sends a mail with rewards. Pieces of equipment and heroes can't be sent by mail.
MailRecord& sendRewards(ServerPlayer& player, const std::string& title, const std::string& text,
                        std::vector<Reward> rewards);
// Sends a mail in another player's name: a friend request, a gift, a call for help, or the end of a friendship. Except
// for gifts, it replaces the sender's last mail of the same type.
void sendMailFrom(const PlayerProfile& sender, ServerPlayer& player, int64_t type);
void removeMailsFrom(ServerPlayer& player, int64_t sender, int64_t type);
