#include "login/login_scene.h"

#include "net/player.h"

static ServerInfo chosen;

void SetLoadingDetail(int) {}
void restoreLoginScreen() {}

ServerInfo GetCurrServerInfo() { return chosen; }
void chooseServer(const ServerInfo& server) { chosen = server; }

void EnterGameScene() {
    if (!g_client.IsInGame()) g_client.GoToGame();
}
