// Sets up the screens of the login at the start.
#include "login/first_login.h"
#include "login/live_update.h"
#include "login/login_scene.h"
#include "login/new_app.h"
#include "login/older_login.h"

void loadLogin() {
    loadLoginScene();
    loadFirstLogin();
    loadLiveUpdate();
    loadNewApp();
    loadOlderLogin();
}
