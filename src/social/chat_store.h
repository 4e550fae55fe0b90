// What the world, the union and the system have said since the login, and with whom the player talks in private.
#pragma once

#include "host/value.h"
#include "social/chat_text.h"

// Takes a pushed message; one that is already here is passed over. News also go to the main screen's rolling line.
void receiveNewChatMsg(const Value& pushed, ChatMsgMode mode);
// The messages of those channels, an entry of `ChatModeInfo`, the oldest first.
std::vector<ChatMessagePtr> getChatMsgTableByMode(const std::vector<ChatMsgMode>& modes = {ChatMsgModeWorld});
// Forgets the messages, before they are asked for again.
void resetMsgMgrTable();

// ---- Private talks
struct ChatPartner {
    int64_t playerId;
    bool isNew;  // he has written something that is unread
};
// Friends with unread messages first.
std::vector<ChatPartner> getPrivateChatPartners();
void chatModePrivatePlayerIdTableAddPlayerId(int64_t playerId);
void chatModePrivatePlayerIdTableRemovePlayerId(int64_t playerId);
