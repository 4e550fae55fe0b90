#include "social/older/mini_chat.h"

#include "engine/sprite.h"
#include "login/server_values.h"
#include "profile/red_points.h"
#include "social/chat_store.h"
#include "social/messages_mgr.h"
#include "social/older/town_chat.h"
#include "ui/view.h"

namespace {

class MiniChatView : public View {
public:
    MiniChatView() : View("QVGui01.23") {
        on("QVMenu01_19", [] { gui0104Init(); });
        visible = integer(field(serverValues.G_ExtData, "G_OpenChat")) == 1;
        watch(GetMessageMgr());
        repeatEvery(1, [this] { child("unread")->visible = GetIsShowRedPoint_ChatModePrivate(); });

        auto lines = child<TableView>("lines");
        lines->count = [this] { return int(shown.size()); };
        lines->rowSize = [this, width = lines->size.w](int row) { return Size{width, heightOf(row)}; };
        lines->row = [this](int row, NodePtr) { return makeRow(row); };
    }

    // Shows the latest messages, the newest at the bottom. If the newest one is too long for the box, its beginning is
    // shown.
    void refresh() override {
        auto messages = getChatMsgTableByMode(ChatModeInfo.at(ChatModeMini));
        child("quiet")->visible = messages.empty();
        if (messages == shown) return;
        shown = std::move(messages);
        auto lines = child<TableView>("lines");
        leaveRoom(lines->size.h);
        lines->reload();
        if (shown.empty()) return;
        lines->scrollTo({0, lines->content()->size.h - std::max(heightOf(int(shown.size())), lines->size.h)});
    }

private:
    double heightOf(int row) const {
        return getChatMsgLblHeight(*shown[size_t(row - 1)], ChatLook::Mini) + (row == int(shown.size()) ? spare : 0);
    }

    // Adds empty space below the newest message, so that no older message is cut at the top of the box.
    void leaveRoom(double height) {
        constexpr double ROUNDING = .1;
        spare = 0;
        double room = height + ROUNDING;
        for (int row = int(shown.size()); row > 0 && heightOf(row) <= room; --row) room -= heightOf(row);
        if (room < height) spare = std::max(room - ROUNDING, 0.);
    }

    NodePtr makeRow(int row) const {
        // Width of the channel's picture; a player's first line already begins with that space.
        constexpr double CHANNEL = 28;
        ChatMessage& message = *shown[size_t(row - 1)];
        const char* channel = message.mode == ChatMsgModeWorld   ? "QVCommon10_10.png"
                              : message.mode == ChatMsgModeUnion ? "QVCommon10_11.png"
                                                                 : "QVCommon10_18.png";
        const double left = message.mode == ChatMsgModeSystem ? CHANNEL : 0, top = heightOf(row);
        auto node = make<Button>("", "", Size{child("lines")->size.w, top});
        node->handler = "QVMenu01_19";
        node->add(at(make<Sprite>(channel), {CHANNEL / 2 - 1, top - 7}))->fit({CHANNEL - 3, 12});
        const NodePtr words = node->add(at(createChatLabelTTF(message, ChatLook::Mini), {left, top}, {0, 1}));
        for (const NodePtr& run : words->children())  // further lines of the message begin below its first word
            if (run->position.y < words->children().front()->position.y) run->position.x += CHANNEL - left;
        return node;
    }

    std::vector<ChatMessagePtr> shown;
    double spare = 0;
};

}  // namespace

NodePtr miniChat() { return make<MiniChatView>(); }
