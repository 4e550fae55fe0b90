#include "social/older/town_chat.h"

#include "engine/label.h"
#include "engine/sprite.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "profile/player_base.h"
#include "profile/red_points.h"
#include "social/chat_store.h"
#include "social/chat_view.h"
#include "social/messages_mgr.h"
#include "social/older/player_card.h"
#include "social/private_chat.h"
#include "social/social_mgr.h"
#include "ui/toast.h"

namespace {

constexpr std::array TOWN_CHANNELS{ChatModeWorld, ChatModeUnion, ChatModePrivate, ChatModeSystem};

class TownChatView : public ChatView {
public:
    explicit TownChatView(ChatMode channel)
        : ChatView("QVGui01.04", "gui0104Table.gamelayer", "QVMenu0104_07"), chatMode(channel) {
        stackAs("gui0104Table.gamelayer", false);  // the return key doesn't close the town's chat window
        for (const char* handler : {"QVMenu0104_01", "QVMenu0104_02", "QVMenu0104_03", "QVMenu0104_08"})
            on(handler, &TownChatView::chooseChannel);
        on("QVMenu0104_04", &View::close);
        on("QVMenu0104_05", [] { showTip("暂不支持语音功能"); });
        on("QVMenu0104_06", [] { showTip("功能未开放，敬请期待！"); });
        onRow("QVMenu0106_01", [this](int row) { writeToFriend(partners[size_t(row - 1)].playerId); });
        onSpeaker = [this](int64_t player) { QVMenu0105_01(player); };
        // Reading a private message changes no record, so the red point is checked every second.
        repeatEvery(1, [this] { child("unread3")->visible = GetIsShowRedPoint_ChatModePrivate(); });
    }

    void refresh() override { showChannel(true); }

private:
    void chooseChannel(int tab) {
        chatMode = TOWN_CHANNELS[size_t(tab - 1)];
        if (chatMode != ChatModeSystem) child<TextField>("input")->text.clear();
        showChannel(false);
    }

    void showChannel(bool keepPlace) {
        const bool talks = chatMode == ChatModePrivate;
        selectTab("tab", int(std::ranges::find(TOWN_CHANNELS, chatMode) - TOWN_CHANNELS.begin()) + 1);
        child("writing")->visible = chatMode == ChatModeWorld || chatMode == ChatModeUnion;
        child("onlyReading")->visible = !child("writing")->visible;
        child<Label>("onlyReading")->set(talks ? "点击好友，继续私聊" : "系统频道不能发言");
        child("partners")->visible = talks;
        child<Label>("emptyWords")->set(talks ? "还没有私聊，可从好友列表发起" : "这里还没有消息");
        showMessages(talks ? std::vector<ChatMessagePtr>() : getChatMsgTableByMode(ChatModeInfo.at(chatMode)),
                     keepPlace);
        if (!talks) return;
        partners = getPrivateChatPartners();
        std::erase_if(partners, [](const ChatPartner& one) { return !GetSocialMgr().getUnit(one.playerId); });
        child("empty")->visible = partners.empty();
        showRows("partners", partners.size(), &TownChatView::fillPartner);
    }

    void fillPartner(Node& row, int number) {
        const ChatPartner& partner = partners[size_t(number - 1)];
        const FriendRecord* known = GetSocialMgr().getUnit(partner.playerId);
        SetAvatar(*row.child<Sprite>("face"), partner.playerId, known ? known->FriendFace : 0);
        row.child<Label>("name")->set(known ? known->FriendName : "故人");
        row.child<Label>("status")->set(partner.isNew ? "有新消息" : "正在聊天中");
    }

    bool maySend() override {
        if (chatMode == ChatModeUnion && GetBasicInfo().unit.unionID == 0) return showTip("请先加入军团"), false;
        if (chatMode == ChatModeWorld && GetRoleLV() < OpenLv_SendWorldChat)
            return showTip("主公" + std::to_string(OpenLv_SendWorldChat) + "级才能发送世界消息"), false;
        return true;
    }

    void send(const std::string& words) override {
        chatMode == ChatModeUnion ? GetMessageMgr().sendMsgToUnion(words) : GetMessageMgr().sendMsgToWorld(words);
    }

    std::string speakerOf(const ChatMessage& message) const override {
        const std::string vip = message.VipLevel > 0 ? "V" + std::to_string(message.VipLevel) + " " : "";
        return vip + message.playerName + "(军团:" + (message.unionName.empty() ? "无" : message.unionName) + ")";
    }

    void QVMenu0105_01(int64_t player) {
        if (player == GetPlayerBase().GetPlayerId()) return showTip("点击的是自己");
        if (player == 0) return showTip("点击的是系统");
        if (const FriendRecord* known = GetSocialMgr().getUnit(player))
            return gui0107Init(
                {player, known->FriendName, known->UnionName, known->PersonalWords, known->FriendFace, known->Lv});
        fill(searchPlayerCallback, [](int64_t error, const Value& found) {
            constexpr int64_t OWN_ID = 17;
            if (error) return showTip(error == OWN_ID ? "点击的是自己的ID" : "不存在该玩家！");
            gui0107Init({integer(field(found, "PlayerID")), text(field(found, "PlayerName")),
                         text(field(found, "UnionName")), text(field(found, "PersonalWords")),
                         integer(field(found, "FaceImage")), integer(field(found, "RoleLV"))});
        });
        GetSocialMgr().QueryPlayer(player);
    }

    ChatMode chatMode;
    std::vector<ChatPartner> partners;
};

}  // namespace

void gui0104Init(ChatMode channel) { openView<TownChatView>(channel); }
