// The way from the login screen into the game: account server, gate, world server, the player's data.
#pragma once

#include "net/player.h"

void loadLoginQuestion();  // what a server outside asks before a login

// Where the chosen server's accounts are.
void SetAccountAddr(const std::string& host, int port);

// Starts a login that the player has asked for. Agent and password are "" for guests.
void startLogin(LoginType type, const std::string& agentId = "", const std::string& password = "");
// Registers an account for `LOGIN_TYPE_ACCPASS`. `done` gets 0 or the code of the refusal, if the server answers.
void RegisterAccount(const std::string& account, const std::string& password, std::function<void(int64_t)> done);
// The same for the account dialog.
void AccountRegister(const std::string& account, const std::string& password);

// Sends the account login on the connection that is up. `bindAnswer` is the player's answer to the question whether the
// guest record of this device moves to his account: ERROR_LOGIN_VERIFY_3RD_BIND or _DENY, else 0.
void SendAccountLoginRequest(int type, int64_t bindAnswer = 0);
// The same, connecting first where the connection has gone meanwhile.
void WeChatLoginAccount(int64_t bindAnswer);
extern bool Is_Bind_WeChat;

// Steps of the login states.
void LoginAccount();
void LoginGate();
void LoginPlayer();
void LoginCheckPacket();
