// The handlers of the servers' messages. `header` is used only by the gate's answer to a reconnection, where it is the
// result. All other messages carry everything in their values.
#pragma once

#include "net/packet.h"

// Registers all messages between client and servers, with the handlers of those that the client receives.
// login/login.cpp registers two more.
void loadMessageList();

// Handlers in login/login.cpp
void A_C_ClientLoginResp(int64_t header, Packet& packet);
void A_C_ClientRegisterResp(int64_t header, Packet& packet);
void G_C_LoginGateResp(int64_t header, Packet& packet);
void W_C_PlayerLoginResp(int64_t header, Packet& packet);
void P_C_RequestPlayerDataResp(int64_t header, Packet& packet);
// Handlers in login/reconnect.cpp
void G_C_HandleClientReconnectGateResp(int64_t header, Packet& packet);
// Handlers in login/login_errors.cpp
void G_C_HandleClientKickWeChatResp(int64_t header, Packet& packet);
void P_C_InformNewServerVersion(int64_t header, Packet& packet);
// Handlers in net/player.cpp
void P_C_HandlePlayerInfoEventResp(int64_t header, Packet& packet);
void P_C_HandleServerResetPlayerData(int64_t header, Packet& packet);
// Handlers in dialogs/data_notices.cpp
void P_C_ResetPlayerDataResp(int64_t header, Packet& packet);
// Handlers in profile/cooldown.cpp
void P_C_HandlePlayerCooldownCache(int64_t header, Packet& packet);
// Handlers in social/wechat_friend_mgr.cpp
void P_C_GetSelfWeChatInfoResp(int64_t header, Packet& packet);
void P_C_GetFriendWeChatInfoResp(int64_t header, Packet& packet);
void P_C_GetOtherWeChatSimpleInfoResp(int64_t header, Packet& packet);
