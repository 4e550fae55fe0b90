// Chat messages on their way to and from the server. The unit keeps the private ones; all others go to the chat store.
// Every push counts as a change of the unit, so a chat view only has to watch it.
#pragma once

#include "net/unit.h"
#include "runtime/slot.h"
#include "social/chat_text.h"
#include "social/message_record.h"

// The server has refused a message, and the unit has said why: its view may give the text back to the player.
inline Slot<> chatRefusedCallback;
// With whom the open window talks, who is read at once; -1 while none is open. The window's folder fills it at the
// start.
inline std::function<int64_t()> privateChatPartner = [] { return int64_t(-1); };

class messagesMgr : public NetMultiUnit<messagesMgr, MessageRecord> {
public:
    // A message shows once the server has pushed it back.
    void sendMsgToPlayer(const std::string& text, int64_t playerId) const;
    void sendMsgToUnion(const std::string& text) const;
    void sendMsgToWorld(const std::string& text) const;
    void sendMsgToSystem(const std::string& text, int64_t noticeId, const Value& data, int64_t count) const;
    void getRecentMsgs() const;

    int64_t getPlayerUnreadMsgs(int64_t playerId) const;
    void setMsgIsRead(int64_t playerId);
    // The talk with a friend, the oldest message first.
    std::vector<ChatMessagePtr> getPlayerMessages(int64_t friendId);

    // The server's pushes.
    void init();
    void receiveMsgFromPlayer(int64_t, const Value& messages);

private:
    void takeNote(const MessageRecord& message);

    std::map<int64_t, int64_t> unreadMsg;                  // by sender
    std::set<int64_t> noted;                               // messages that are no news any more
    std::map<int64_t, ChatMessagePtr> friendChatMsgTable;  // as they are shown, by `UUID`
};

inline messagesMgr& GetMessageMgr() { return messagesMgr::current(); }

void loadMessagesMgr();
