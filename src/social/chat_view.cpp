#include "social/chat_view.h"

#include "net/connection.h"
#include "net/unanswered.h"
#include "profile/player_base.h"
#include "social/messages_mgr.h"

namespace {

constexpr Vec2 BUBBLE_MARGIN{7, 4};

ChatLook lookInList(const ChatMessage& message) {
    return message.mode == ChatMsgModeSystem    ? ChatLook::System
           : message.mode == ChatMsgModePrivate ? ChatLook::Friend
                                                : ChatLook::Channel;
}

double chatRowHeight(ChatMessage& message) {
    // Height of the gap between messages, and of a speaker's name.
    const double around = message.mode == ChatMsgModeSystem ? 5 : 22;
    return getChatMsgLblHeight(message, lookInList(message)) + 2 * BUBBLE_MARGIN.y + around;
}

}  // namespace

ChatView::ChatView(const std::string& layout, const std::string& stackName, const std::string& sendHandler)
    : View(layout, stackName) {
    on(sendHandler, &ChatView::sendTyped);
    // Until the server has accepted a text, it stays in its field. The player may have added to it meanwhile.
    fill(chatSentCallback, [this] {
        std::string& typed = child<TextField>("input")->text;
        if (typed.starts_with(lastSent)) typed.erase(0, lastSent.size());
        lastSent.clear();
    });
    watch(GetMessageMgr());

    auto list = child<TableView>("messages");
    list->count = [this] { return int(shown.size()); };
    list->rowSize = [this, width = list->size.w](int row) {
        return Size{width, chatRowHeight(*shown[size_t(row - 1)])};
    };
    list->row = [this](int row, NodePtr) { return makeRow(*shown[size_t(row - 1)]); };
}

void ChatView::sendTyped() {
    // On a slow connection, the text is still in its field when an impatient player taps again.
    if (unanswered.include(SYS_MESSAGESMGR)) return;
    const std::string& typed = child<TextField>("input")->text;
    if (maySend() && checkChatText(typed) && CheckNetConnected(true)) send(lastSent = typed);
}

void ChatView::showMessages(std::vector<ChatMessagePtr> messages, bool keepPlace) {
    child("empty")->visible = messages.empty();
    if (messages == shown) return;
    auto list = child<TableView>("messages");
    const bool scrolledBack = list->offset().y + list->size.h < list->content()->size.h - 1;
    const bool ownIsLast = !messages.empty() && messages.back()->playerId == GetPlayerBase().GetPlayerId();
    shown = std::move(messages);
    list->reload();
    if (!keepPlace || !scrolledBack || ownIsLast) list->scrollTo({0, INFINITY});
}

// Creates the row of a message. Its parts are placed from the upper edge down, and the bubble grows from the corner
// beside the portrait.
NodePtr ChatView::makeRow(ChatMessage& message) const {
    const bool spoken = message.mode != ChatMsgModeSystem, own = message.playerId == GetPlayerBase().GetPlayerId();
    auto row = make<Node>();
    row->size = {child("messages")->size.w, chatRowHeight(message)};
    auto parts = row->add(loadLayout("SMGui01.11", !spoken ? "system" : own ? "own" : "other"));
    parts->anchor = {};
    parts->position = {0, row->size.h};

    auto bubble = parts->child("bubble");
    const auto ink = spoken ? std::optional(colourOf("ink")) : std::nullopt;
    const NodePtr lines = bubble->add(at(createChatLabelTTF(message, lookInList(message), ink), BUBBLE_MARGIN, {}));
    bubble->size.h = lines->size.h + 2 * BUBBLE_MARGIN.y;
    if (!spoken) return row;

    bubble->size.w = lines->size.w + 2 * BUBBLE_MARGIN.x;
    SetAvatar(*parts->child<Sprite>("face"), message.playerId, message.faceImage);
    auto name = parts->child<Label>("name"), time = parts->child<Label>("time");
    name->set(speakerOf(message));
    if (onSpeaker)
        for (const NodePtr& part : {parts->child("face"), NodePtr(name)}) {
            auto button = part->parent()->add(at(make<Button>("", "", part->size), part->position, part->anchor));
            button->name = "speaker";
            button->onTap = [this, player = message.playerId] { onSpeaker(player); };
        }
    time->set(chatTimeText(message.sendTime));
    time->position.x += own ? -name->size.w : name->size.w;
    return row;
}
