#include "host/chat_service.h"

#include "host/main_thread.h"
#include "host/settings.h"

static std::optional<ChatAccount> account() {
    const nlohmann::json& kept = settings().get("ChatAccount");
    if (!kept.is_object()) return {};
    return ChatAccount{kept.value("id", ""), kept.value("nickname", ""), kept.value("portrait", ""),
                       kept.value("sex", 0)};
}

bool cIsWeChatAvilible() { return account().has_value(); }

void cLoginToWeChat(std::function<void(const ChatAccount&)> answer) {
    if (auto player = account()) postToMain([player = *player, answer] { answer(player); });
}

void cCheckAppData(std::function<void(const std::string&)> answer) {
    const nlohmann::json kept = settings().get("ChatLaunchData");
    if (!kept.is_string()) return;
    settings().remove("ChatLaunchData");
    if (const std::string extension = kept; !extension.empty()) answer(extension);
}
