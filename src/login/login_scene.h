// The login scene. It shows the chosen server, the login methods and the progress of a login.
#pragma once

#include "login/chosen_server.h"
#include "net/player.h"

// The login method that is chosen on the login screen. `g_client` holds the method of the running login.
inline LoginType login_Type = LOGIN_TYPE_NONE;
inline int64_t ostrel_account_id = 0;  // the account at the publisher's platform; 0 for none

// The account that the build for the app stores' reviewers remembers; "" for none.
inline std::string userAccount, userPassword;

inline bool initEnd = false;           // true once the login scene has opened in this run
inline bool isEnterGameScene = false;  // true once the return key may ask whether to leave the game
inline bool openAll = false;           // set when the login scene's hidden button was tapped 20 times

// Opens the login scene. `first` is true at the start of the game. Otherwise a player has returned, and the shared
// state is reset.
void win01b_init(bool first = false);
// Leaves the game and opens the login scene, after a logout or a long absence.
void backToLoginScene();
void leaveForLogin();  // leaves the game for the login scene, also while a fight is running

bool throughWeChat();          // true if the player has chosen the chat service and its app is installed
void loginThroughWeChat();     // asks the chat service for the player's account
void showOstrelLoginButton();  // shows the platform's login button after the player was logged out there
void refreshButton();          // shows the buttons for this build's channel and the login method
void refreshLoginInfo();       // updates the shown player id and icon, and the device id, for the chosen login method
void DefaultServerInf();       // shows the chosen server and uses it for the next login

enum WeChatTip {
    WECHAT_BIND = 1,        // asks whether this device's guest record should move to the account
    WECHAT_OTHER_PLATFORM,  // tells that records can't move between Android and iOS
};
void showWeChatTips(WeChatTip tip = WECHAT_BIND);

// Shows the text for step 1 to 4 of a login.
void SetLoadingDetail(int line);
// Shows or hides the progress of a login. While it is shown, the buttons are hidden, and touches are blocked for up to
// five seconds.
void showLoginProgress(bool underWay);
inline void restoreLoginScreen() { showLoginProgress(false); }  // hides the progress after a login has failed
