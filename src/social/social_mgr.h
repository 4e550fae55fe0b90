// The friends of the player.
#pragma once

#include "net/unit.h"
#include "social/friend_record.h"

class socialMgr : public NetMultiUnit<socialMgr, FriendRecord> {};

inline socialMgr& GetSocialMgr() { return socialMgr::current(); }

void loadSocialMgr();
