#include "social/friend_record.h"

void FriendRecord::registerKeys(Keys<FriendRecord>& keys) {
    keys.registerKey("FriendId", &FriendRecord::FriendId);
    keys.registerKey("FriendName", &FriendRecord::FriendName);
    keys.registerKey("PeachTime", &FriendRecord::PeachTime);
    keys.registerKey("MaxMapId", &FriendRecord::MaxMapId);
    keys.registerKey("MaxStart", &FriendRecord::MaxStart);
    keys.registerKey("FriendFace", &FriendRecord::FriendFace);
    keys.registerKey("VipLevel", &FriendRecord::VipLevel);
    keys.registerKey("WeChatNickname", &FriendRecord::WeChatNickname);
    keys.registerKey("WeChatMD5", &FriendRecord::WeChatMD5);
    keys.registerKey("Intimate", &FriendRecord::Intimate);
    keys.registerKey("Initiative", &FriendRecord::Initiative);
    keys.registerKey("PersonalWords", &FriendRecord::PersonalWords);
    keys.registerKey("Lv", &FriendRecord::Lv);
    keys.registerKey("Strenth", &FriendRecord::Strenth);
    keys.registerKey("UnionID", &FriendRecord::UnionID);
    keys.registerKey("UnionName", &FriendRecord::UnionName);
    keys.registerKey("LastLoginTime", &FriendRecord::LastLoginTime);
}
