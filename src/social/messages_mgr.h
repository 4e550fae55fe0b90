// Sends and receives chat messages. Stores private messages, and passes all others to the chat store. Chat views only
// need to watch this class, since it reports a change for each message that the server pushes.
#pragma once

#include "net/unit.h"
#include "runtime/slot.h"
#include "social/chat_text.h"
#include "social/message_record.h"

// Called when the server has accepted a chat message. After a refusal, the player is told why instead.
inline Slot<> chatSentCallback;
// Returns the friend whose private conversation is open, because messages from them count as read at once; -1 if none
// is open. The conversation's window sets this function at startup.
inline std::function<int64_t()> privateChatPartner = [] { return int64_t(-1); };

class messagesMgr : public NetMultiUnit<messagesMgr, MessageRecord> {
public:
    // Send a chat message. The message appears in the chat once the server has sent it back.
    void sendMsgToPlayer(const std::string& text, int64_t playerId) const;
    void sendMsgToUnion(const std::string& text) const;
    void sendMsgToWorld(const std::string& text) const;
    void sendMsgToSystem(const std::string& text, int64_t noticeId, const Value& data, int64_t count) const;
    void getRecentMsgs() const;

    int64_t getPlayerUnreadMsgs(int64_t playerId) const;
    // Notes that the player has read all messages from a friend.
    void setMsgIsRead(int64_t playerId);
    // Returns the conversation with a friend, the oldest message first.
    std::vector<ChatMessagePtr> getPlayerMessages(int64_t friendId);

    // Handle the chat messages that the server pushes.
    void init();
    void receiveMsgFromPlayer(int64_t, const Value& messages);

private:
    void takeNote(const MessageRecord& message);
    void storeReadUpTo() const;

    // The id of the last message that the player has read, by sender. Ids only grow, even if the clock is set back.
    std::map<int64_t, int64_t> readUpTo;
    std::map<int64_t, int64_t> unreadMsg;                  // number of unread messages by sender
    std::set<int64_t> noted;                               // ids of messages that were already counted
    std::map<int64_t, ChatMessagePtr> friendChatMsgTable;  // messages in the form in which they are shown, by `UUID`
};

inline messagesMgr& GetMessageMgr() { return messagesMgr::current(); }

void loadMessagesMgr();
