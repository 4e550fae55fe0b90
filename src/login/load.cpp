// Sets up the screens of the login at the start.
#include "login/first_login.h"
#include "login/login_scene.h"

void loadLogin() {
    loadLoginScene();
    loadFirstLogin();
}
