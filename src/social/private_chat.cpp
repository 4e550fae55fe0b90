#include "social/private_chat.h"

#include "login/server_values.h"
#include "profile/player_base.h"
#include "runtime/openers.h"
#include "social/chat_store.h"
#include "social/chat_view.h"
#include "social/friend_list.h"
#include "social/messages_mgr.h"
#include "social/social_mgr.h"
#include "ui/toast.h"

namespace {

class PrivateChat : public ChatView {
public:
    PrivateChat(int64_t partner, const std::string& name)
        : ChatView("QVGui40.02", "gui4002Table.gamelayer", "QVMenu4002_03"), partner(partner), partnerName(name) {
        on("QVMenu4002_01", [] { showTip("暂不支持语音功能"); });
        on("QVMenu4002_02", [] { showTip("功能未开放，敬请期待！"); });
        on("QVMenu4002_04", [this] { remove(); });  // closes the window, but keeps the conversation in the list
        on("QVMenu4002_05", &PrivateChat::close);
        child<Label>("title")->set(name);
    }

    void refresh() override { showMessages(GetMessageMgr().getPlayerMessages(partner), false); }

    void close() override {
        chatModePrivatePlayerIdTableRemovePlayerId(partner);
        GetMessageMgr().UpdateToFile();  // notifies the screens that list the conversations
        ChatView::close();
    }

    const int64_t partner;

private:
    void opened() override {
        GetMessageMgr().setMsgIsRead(partner);
        chatModePrivatePlayerIdTableAddPlayerId(partner);
    }

    void send(const std::string& text) override { GetMessageMgr().sendMsgToPlayer(text, partner); }

    std::string speakerOf(const ChatMessage& message) const override {
        if (message.playerId != partner) return "我";
        return partnerName + "(军团:" + (message.unionName.empty() ? "无" : message.unionName) + ")";
    }

    const std::string partnerName;
};

}  // namespace

void gui4002Init(int64_t playerId, const std::string& playerName) { openView<PrivateChat>(playerId, playerName); }

void writeToFriend(int64_t playerId) {
    if (integer(field(serverValues.G_ExtData, "G_OpenChat")) != 1) return showTip("功能未开放，敬请期待！");
    if (const FriendRecord* partner = GetSocialMgr().getUnit(playerId))
        return gui4002Init(playerId, partner->FriendName);
    showTip(playerId == GetPlayerBase().GetPlayerId() ? "无法给自己发消息" : "请先添加好友，才能进行私聊");
}

void loadPrivateChat() {
    privateChatPartner = [] {
        const auto window = findView<PrivateChat>();
        return window ? window->partner : -1;
    };
    bindOpener("gui4002Init", [](const Words& values) {
        const FriendRecord* first = getFriendInfoWithIndex();
        gui4002Init(wordNumber(values, 1, first ? first->FriendId : -1),
                    word(values, 2, first ? first->FriendName : "私聊"));
    });
}
