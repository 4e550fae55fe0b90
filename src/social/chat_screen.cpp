#include "social/chat_screen.h"

#include "runtime/openers.h"
#include "social/chat_store.h"
#include "social/chat_view.h"
#include "social/messages_mgr.h"

namespace {

class ChatLayer : public ChatView {
public:
    ChatLayer() : ChatView("SMGui01.12", "ChatLayer", "SMGui0112_02") {
        on("SMGui0112_01", &ChatLayer::close);
        on("SMGui0112_03", [this] { show(ChatModeWorld, false); });
        on("SMGui0112_04", [this] { show(ChatModeSystem, false); });
    }

    void refresh() override { show(chatMode, true); }

private:
    void show(ChatMode channel, bool keepPlace) {
        chatMode = channel;
        const bool world = channel == ChatModeWorld;
        selectTab("tab", world ? 1 : 2);
        child("writing")->visible = world;
        child("onlyReading")->visible = !world;
        child<Label>("emptyWords")->set(world ? "还没有人说话，主公先开个头吧" : "天下太平，暂无消息");
        showMessages(getChatMsgTableByMode(ChatModeInfo.at(channel)), keepPlace);
    }

    void send(const std::string& text) override { GetMessageMgr().sendMsgToWorld(text); }

    ChatMode chatMode = ChatModeWorld;
};

}  // namespace

void ChatLayer_init() { openView<ChatLayer>(); }

void loadChatScreen() {
    bindOpener("ChatLayer_init", [](const Words&) { ChatLayer_init(); });
}
