// The heroes of the player.
#pragma once

#include "net/unit.h"
#include "heroes/card_record.h"

class cardMgr : public NetMultiUnit<cardMgr, CardRecord> {};

inline cardMgr& GetCardMgr() { return cardMgr::current(); }

void loadCardMgr();
