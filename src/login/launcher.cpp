#include "login/launcher.h"

#include "engine/director.h"
#include "engine/label.h"
#include "runtime/screen_adapt.h"

void openLauncher() {
    auto scene = make<Node>();
    loginTable.gamelayer = scene->add(loadLayout("Login_01.01"));
    computeScreenAdapt();
    sceneNewReplaceAdpat(*scene);
    director().run(scene);
}

void showLauncherText(const std::string& text) {
    if (loginTable.gamelayer) loginTable.gamelayer->child<Label>("loading")->set(text);
}
