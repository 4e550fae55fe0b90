// Reads system mails with attachments. Their content consists of tags: "<money><100><title><赛季奖励><g1><520001><3>".
#pragma once

#include "runtime/reward_table.h"

struct SpecialMail {
    std::string title, text;
    std::vector<Reward> rewards;  // the rewards in the mail, with at most six kinds of goods
};
std::string writeSpecialMail(const SpecialMail& mail);
SpecialMail readSpecialMail(const std::string& content);
