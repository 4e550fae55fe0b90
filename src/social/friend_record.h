// The record of a friend.
#pragma once

#include "net/record.h"

struct FriendRecord {
    int64_t FriendId = 0;
    std::string FriendName;
    int64_t PeachTime = 0, MaxMapId = 0, MaxStart = 0, FriendFace = 0, VipLevel = 0;
    std::string WeChatNickname;
    std::string WeChatMD5;
    int64_t Intimate = 0, Initiative = 0;
    std::string PersonalWords;
    int64_t Lv = 0, Strenth = 0, UnionID = 0;
    std::string UnionName;
    int64_t LastLoginTime = 0;

    static constexpr UnitName UNIT{SYS_SOCIAL, "mSocialMgr", "socail"};
    int64_t key() const { return FriendId; }
    static void registerKeys(Keys<FriendRecord>& keys);
};
