// The mails of the player.
#pragma once

#include "net/unit.h"
#include "social/mail_record.h"

class mailMgr : public NetMultiUnit<mailMgr, MailRecord> {};

inline mailMgr& GetMailMgr() { return mailMgr::current(); }

void loadMailMgr();
