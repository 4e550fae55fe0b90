#include "social/social_mgr.h"

#include "social/wechat_friend_mgr.h"

void loadSocialMgr() {
    socialMgr::construct();
    socialMgr::registerNotify("init", [](int64_t, const Value&, auto*) { weChatFriendMgr::current().updateList(); });
}
