// What a mail says and holds, however the server has written it down.
#pragma once

#include "social/mail_record.h"
#include "social/special_mail.h"

// Its line in the mailbox.
std::string mailTitle(const MailRecord& mail);
std::string mailTimeText(int64_t time);
// Only a mail with attachments lists rewards.
SpecialMail mailContents(const MailRecord& mail);
