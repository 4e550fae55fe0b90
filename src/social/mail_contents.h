// The text and contents of a mail, in any of the forms that the server uses.
#pragma once

#include "social/mail_record.h"
#include "social/special_mail.h"

// Returns the mail's title for the mailbox.
std::string mailTitle(const MailRecord& mail);
std::string mailTimeText(int64_t time);
// Returns the contents of a mail. Only mails with attachments have rewards.
SpecialMail mailContents(const MailRecord& mail);
