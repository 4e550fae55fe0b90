// The login scene: the chosen server, the way in, and how far the login has come.
#pragma once

void loadLoginScene();

// `first` is true after the start, false when a player comes back: shared state then gets its declared contents again.
void win01b_init(bool first = false);

// Line 1 to 4 of a login's progress.
void SetLoadingDetail(int line);
// Shows the start again after a login that has failed.
void restoreLoginScreen();

struct ServerInfo {
    std::string name, host;
    int port = 0;
    int uuid = 0;
};
// The chosen server.
ServerInfo GetCurrServerInfo();
void chooseServer(const ServerInfo& server);

// The player's data has arrived: from here on he plays.
void EnterGameScene();
