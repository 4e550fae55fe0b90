/*
 * Links each field of the record to its key, so code that knows only the keys can reach the
 * fields.
 */
#include "social/wechat_record.h"

void WeChatRecord::registerKeys(Keys<WeChatRecord>& keys) {
    keys.registerKey("FriendId", &WeChatRecord::FriendId);
    keys.registerKey("nickname", &WeChatRecord::nickname);
    keys.registerKey("headimgurl", &WeChatRecord::headimgurl);
    keys.registerKey("headmd5", &WeChatRecord::headmd5);
    keys.registerKey("sex", &WeChatRecord::sex);
    keys.registerKey("headfile", &WeChatRecord::headfile);
}
