#include "social/invitation.h"

#include "host/chat_service.h"
#include "net/player.h"
#include "runtime/text.h"
#include "social/social_mgr.h"

// Handles an invitation. The text comes from another app and can't be trusted, but the server refuses ids that don't
// belong to a player.
static void OnAppDataWeChatCallback(const std::string& extension) {
    const int64_t sender = std::strtoll(GetPayInfoTable(extension)["id"].c_str(), nullptr, 10);
    if (sender > 0 && sender != g_client.GetPlayerId()) GetSocialMgr().MakeIntimate(sender);
}

void followInvitation() {
    if (g_client.IsInGame()) cCheckAppData(OnAppDataWeChatCallback);
}
