// Private chat messages.
#pragma once

#include "net/unit.h"
#include "social/message_record.h"

class messagesMgr : public NetMultiUnit<messagesMgr, MessageRecord> {};

inline messagesMgr& GetMessageMgr() { return messagesMgr::current(); }

void loadMessagesMgr();
