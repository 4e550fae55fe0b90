#include "net/messages.h"

#include "host/log.h"
#include "runtime/client_version.h"

void loadMessageList() {
    network_log("SERVER_VERSION %lld", (long long)SERVER_VERSION);
    NET_REGIST("C_A_HandleClientLoginRequest");
    NET_REGIST("A_C_ClientLoginResp", A_C_ClientLoginResp);
    NET_REGIST("C_G_HandleClientLoginGate");
    NET_REGIST("G_C_LoginGateResp", G_C_LoginGateResp);
    NET_REGIST("C_W_HandleClientLoginPlayer");
    NET_REGIST("W_C_PlayerLoginResp", W_C_PlayerLoginResp);
    NET_REGIST("C_G_HandleClientReconnectGate");
    NET_REGIST("G_C_HandleClientReconnectGateResp", G_C_HandleClientReconnectGateResp);
    NET_REGIST("C_P_RequestPlayerData");
    NET_REGIST("P_C_RequestPlayerDataResp", P_C_RequestPlayerDataResp);
    NET_REGIST("C_P_ResetPlayerData");
    NET_REGIST("P_C_ResetPlayerDataResp", P_C_ResetPlayerDataResp);
    NET_REGIST("C_P_ResetPlayerDataEnd");
    NET_REGIST("P_C_HandleServerResetPlayerData", P_C_HandleServerResetPlayerData);
    NET_REGIST("P_C_HandlePlayerInfoEventResp", P_C_HandlePlayerInfoEventResp);
    NET_REGIST("C_P_HandlePlayerInfoEventRequest");
    NET_REGIST("C_P_HandleClientGetSelfWeChatInfo");
    NET_REGIST("P_C_GetSelfWeChatInfoResp", P_C_GetSelfWeChatInfoResp);
    NET_REGIST("C_P_HandleClientGetFriendWeChatInfo");
    NET_REGIST("P_C_GetFriendWeChatInfoResp", P_C_GetFriendWeChatInfoResp);
    NET_REGIST("P_C_GetOtherWeChatSimpleInfoResp", P_C_GetOtherWeChatSimpleInfoResp);
    NET_REGIST("C_P_HandleClientGetOtherWeChatSimpleInfo");
    NET_REGIST("P_C_HandlePlayerCooldownCache", P_C_HandlePlayerCooldownCache);
    NET_REGIST("C_P_Sqlite3ErrorSendServer");
    NET_REGIST("C_P_FlushErrorSendServer");
    NET_REGIST("G_C_HandleClientKickWeChatResp", G_C_HandleClientKickWeChatResp);
    NET_REGIST("P_C_InformNewServerVersion", P_C_InformNewServerVersion);
    NET_REGIST("C_A_HandleClientRegisterRequest");
    NET_REGIST("A_C_ClientRegisterResp", A_C_ClientRegisterResp);
    PrintMessageAndCorrespondingCode();
}
