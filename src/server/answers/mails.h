// The player's mails.
#pragma once

#include "runtime/reward_table.h"
#include "server/player.h"
#include "social/mail_record.h"

struct PlayerProfile;

MailRecord& sendMail(ServerPlayer& player, MailRecord mail);
// One with rewards. Pieces and heroes can't travel by mail.
MailRecord& sendRewards(ServerPlayer& player, const std::string& title, const std::string& text,
                        std::vector<Reward> rewards);
// An application, a gift, a call for help or a parting. Unless it is a gift, it replaces the sender's last of its type.
void sendMailFrom(const PlayerProfile& sender, ServerPlayer& player, int64_t type);
void removeMailsFrom(ServerPlayer& player, int64_t sender, int64_t type);
