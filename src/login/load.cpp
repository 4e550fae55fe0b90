// Registers three things at startup: the login's screens, the functions that run the steps of a login, and the messages
// with which a server asks for a proof that the login isn't a recorded one.
#include "login/debug_login.h"
#include "login/live_update.h"
#include "login/login.h"
#include "login/new_app.h"
#include "login/older_login.h"
#include "login/reconnect.h"

void loadLogin() {
    loadDebugLogin();
    loadLiveUpdate();
    loadNewApp();
    loadOlderLogin();
    loadReconnect();
    loadLoginQuestion();
}
