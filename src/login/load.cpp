// Registers the login's steps and screens at startup.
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
