// Logs the player in. The steps are the account server, the gate server, the world server, and the player's data.
#pragma once

#include "net/player.h"

void loadLoginQuestion();  // registers the challenge that a friend's server sends before a login

// Sets the address of the chosen server's account server.
void SetAccountAddr(const std::string& host, int port);

// Starts a login that the player has asked for. `agentId` and `password` are "" for guests.
void startLogin(LoginType type, const std::string& agentId = "", const std::string& password = "");
// Registers an account for `LOGIN_TYPE_ACCPASS`. `done` gets 0 or the error code, if the server answers.
void RegisterAccount(const std::string& account, const std::string& password, std::function<void(int64_t)> done);
// Registers an account for the account dialog, which shows the result.
void AccountRegister(const std::string& account, const std::string& password);

// Sends the login request on the open connection. `bindAnswer` tells whether the player wants to move this device's
// guest record to the account: ERROR_LOGIN_VERIFY_3RD_BIND or _DENY, or 0 if the player wasn't asked.
void SendAccountLoginRequest(int type, int64_t bindAnswer = 0);
// Sends the login request, and connects first if the connection was lost.
void WeChatLoginAccount(int64_t bindAnswer);
extern bool Is_Bind_WeChat;

// The login's steps, one for each server and one for the player's data.
void LoginAccount();
void LoginGate();
void LoginPlayer();
void LoginCheckPacket();
