// The login scene: the chosen server, the ways to log in, and how far a login has come.
#pragma once

#include "login/chosen_server.h"
#include "net/player.h"

inline LoginType login_Type = LOGIN_TYPE_NONE;  // chosen on the screen; the client object holds the one that is sent
inline int64_t ostrel_account_id = 0;           // of the platform's login, 0 for none

// The account of the review build, "" for none.
inline std::string userAccount, userPassword;

inline bool initEnd = false;           // the scene has opened once in this run
inline bool isEnterGameScene = false;  // from then on the return key works
inline bool openAll = false;           // set by the hidden control's 20th tap

// Switches to the login scene. `first` is true after the start of the game; when a player comes back,
// shared state gets its declared contents again.
void win01b_init(bool first = false);
// Ends the game and shows the login scene: log-out, or too long an absence.
void backToLoginScene();
void leaveForLogin();  // the same where a fight may be running

bool throughWeChat();          // that kind is chosen, and its app is there
void loginThroughWeChat();     // asks the chat service who plays
void showOstrelLoginButton();  // the platform has logged its player out
void refreshButton();          // shows the controls that the build's channel and the login kind ask for
void refreshLoginInfo();       // the badge, and the device identifier of the kind
void DefaultServerInf();       // shows the chosen server, whose accounts the next login asks

enum WeChatTip {
    WECHAT_BIND = 1,        // the account server has found a guest record of this device: does it move to the account?
    WECHAT_OTHER_PLATFORM,  // records of the other platform stay there
};
void showWeChatTips(WeChatTip tip = WECHAT_BIND);

// Line 1 to 4 of a login's progress.
void SetLoadingDetail(int line);
// Under way, the loading line takes the place of the controls, and touches wait for five seconds.
void showLoginProgress(bool underWay);
inline void restoreLoginScreen() { showLoginProgress(false); }  // after a login that has failed
