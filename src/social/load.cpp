// Registers the screens of friends, mail and chat at startup, and the handlers of the server's messages for them.
#include "social/chat_screen.h"
#include "social/friend_detail.h"
#include "social/friends_screen.h"
#include "social/mail_mgr.h"
#include "social/mail_screen.h"
#include "social/marquee.h"
#include "social/messages_mgr.h"
#include "social/private_chat.h"
#include "social/social_mgr.h"
#include "social/wechat_friend_mgr.h"

void loadSocial() {
    loadWeChatFriendMgr();
    loadSocialMgr();
    loadMailMgr();
    loadMessagesMgr();
    loadFriendsScreen();
    loadFriendDetail();
    loadMailScreen();
    loadChatScreen();
    loadPrivateChat();
    loadMarquee();
}
