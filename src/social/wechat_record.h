// The record of a player's profile from the chat service: nickname and portrait.
#pragma once

#include "net/record.h"

struct WeChatRecord {
    int64_t FriendId = 0;
    std::string nickname;
    std::string headimgurl;
    std::string headmd5;
    int64_t sex = 0;
    std::string headfile;

    static constexpr UnitName UNIT{SYS_WECHAT_FRIEND, "mWeChatFriendMgr", "weChatFriend"};
    int64_t key() const { return FriendId; }
    static void registerKeys(Keys<WeChatRecord>& keys);
};
