// Sets up friends, mail and chat at the start.
#include "social/mail_mgr.h"
#include "social/messages_mgr.h"
#include "social/social_mgr.h"
#include "social/wechat_friend_mgr.h"

void loadSocial() {
    loadWeChatFriendMgr();
    loadSocialMgr();
    loadMailMgr();
    loadMessagesMgr();
}
