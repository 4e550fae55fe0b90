// The messages of the world, the union and the system since the login, and the list of private conversations.
#pragma once

#include "host/value.h"
#include "social/chat_text.h"

// Stores a message that the server has pushed, unless it is already stored. News are also shown in the main screen's
// line of news.
void receiveNewChatMsg(const Value& pushed, ChatMsgMode mode);
// Returns the messages of several channels, the oldest first. `modes` is an entry of `ChatModeInfo`.
std::vector<ChatMessagePtr> getChatMsgTableByMode(const std::vector<ChatMsgMode>& modes = {ChatMsgModeWorld});
// Deletes all messages, before they are requested again.
void resetMsgMgrTable();

// ---- Private conversations
struct ChatPartner {
    int64_t playerId;
    bool isNew;  // true if there are unread messages from this player
};
// Returns the players of private conversations. Friends with unread messages come first.
std::vector<ChatPartner> getPrivateChatPartners();
void chatModePrivatePlayerIdTableAddPlayerId(int64_t playerId);
void chatModePrivatePlayerIdTableRemovePlayerId(int64_t playerId);
