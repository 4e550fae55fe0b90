#include "social/messages_mgr.h"

#include "net/own_settings.h"
#include "net/replies.h"
#include "profile/player_base.h"
#include "runtime/result_codes.h"
#include "social/chat_store.h"
#include "social/social_mgr.h"

void messagesMgr::sendMsgToPlayer(const std::string& text, int64_t playerId) const {
    sendServer("sendMsgToPlayer", Value{{"msgContent", text}, {"relevantId", playerId}});
}

void messagesMgr::sendMsgToUnion(const std::string& text) const {
    sendServer("sendMsgToUnion", Value{{"msgContent", text}});
}

void messagesMgr::sendMsgToWorld(const std::string& text) const {
    sendServer("sendMsgToWorld", Value{{"msgContent", text}, {"relevantId", 0}});
}

void messagesMgr::sendMsgToSystem(const std::string& text, int64_t noticeId, const Value& data, int64_t count) const {
    sendServer("sendMsgToSystem", Value{{"msgContent", text},
                                        {"msgType", MSG_TYPE_SEND_SYSTEM},
                                        {"count", count},
                                        {"data", data},
                                        {"noticeId", noticeId}});
}

void messagesMgr::getRecentMsgs() const {
    resetMsgMgrTable();
    sendServer("getRecentMsgs");
}

// ---- Private messages

// The player's setting that holds `readUpTo`, as a JSON object.
static constexpr const char* READ_UP_TO = "readUpTo";

void messagesMgr::storeReadUpTo() const {
    Value stored = Value::object();
    for (auto& [sender, uuid] : readUpTo) stored[std::to_string(sender)] = uuid;
    playersOwn().setStringForKey(READ_UP_TO, stored.dump());
}

int64_t messagesMgr::getPlayerUnreadMsgs(int64_t playerId) const {
    auto found = unreadMsg.find(playerId);
    return found == unreadMsg.end() ? 0 : found->second;
}

void messagesMgr::setMsgIsRead(int64_t playerId) {
    if (!unreadMsg.erase(playerId)) return;
    for (auto& [uuid, message] : units)
        if (message.senderId == playerId) readUpTo[playerId] = uuid;
    storeReadUpTo();
    UpdateToFile();
}

std::vector<ChatMessagePtr> messagesMgr::getPlayerMessages(int64_t friendId) {
    const PlayerBaseRecord& own = GetPlayerBase().unit;
    const int64_t self = GetPlayerBase().GetPlayerId();
    const FriendRecord* partner = GetSocialMgr().getUnit(friendId);
    std::vector<ChatMessagePtr> talk;
    for (auto& [uuid, record] : units) {
        const bool sent = record.senderId == self && record.relevantId == friendId;
        const bool received = record.senderId == friendId && record.relevantId == self;
        if (record.msgContent.empty() || !(sent || received)) continue;
        ChatMessagePtr& message = friendChatMsgTable[uuid];
        if (!message)
            message = std::make_shared<ChatMessage>(ChatMessage{.mode = ChatMsgModePrivate,
                                                                .UUID = uuid,
                                                                .sendTime = record.sendTime,
                                                                .content = {{record.msgContent, WHITE}},
                                                                .playerId = record.senderId});
        if (sent) {
            message->playerName = own.playerName;
            message->faceImage = own.faceImage;
        } else if (partner) {
            message->playerName = partner->FriendName;
            message->faceImage = partner->FriendFace;
            message->unionName = partner->UnionName;
        }
        talk.push_back(message);
    }
    std::ranges::stable_sort(talk, {}, &ChatMessage::sendTime);
    return talk;
}

void messagesMgr::takeNote(const MessageRecord& message) {
    if (!noted.insert(message.UUID).second) return;
    if (message.msgType != MSG_TYPE_RECEIVE_PLAYER || message.msgContent.empty()) return;
    ++unreadMsg[message.senderId];
    if (privateChatPartner() == message.senderId) setMsgIsRead(message.senderId);
}

// Called after the login. `readUpTo` only keeps senders whose messages the server still has, so it doesn't grow.
void messagesMgr::init() {
    const std::string text = playersOwn().getStringForKey(READ_UP_TO);
    const Value stored = Value::parse(text, nullptr, false);
    readUpTo.clear();
    for (auto& [uuid, message] : units) {
        // Earlier versions didn't store this. All messages from before the last logout counted as read.
        const bool isRead = stored.is_object() ? uuid <= integer(field(stored, std::to_string(message.senderId)))
                                               : message.sendTime < GetPlayerBase().unit.lastLogoutTime;
        if (isRead) noted.insert(uuid), readUpTo[message.senderId] = uuid;
    }
    storeReadUpTo();
    for (auto& [uuid, message] : units) takeNote(message);
}

void messagesMgr::receiveMsgFromPlayer(int64_t, const Value& messages) {
    if (messages.empty()) return;
    for (const Value& pushed : messages) takeNote(addUnit(fromStored<MessageRecord>(pushed)));
}

void loadMessagesMgr() {
    messagesMgr::construct();
    messagesMgr::registerNotify("init", &messagesMgr::init);
    messagesMgr::registerNotify("getRecentMsgs");
    messagesMgr::registerNotify("receiveMsgFromPlayer", &messagesMgr::receiveMsgFromPlayer);
    for (auto [push, mode] : {std::pair{"receiveMsgFromWorld", ChatMsgModeWorld},
                              {"receiveMsgFromUnion", ChatMsgModeUnion},
                              {"receiveMsgFromSystem", ChatMsgModeSystem}})
        messagesMgr::registerNotify(push, [mode = mode](int64_t, const Value& pushed, auto*) {
            std::vector<Value> messages(pushed.begin(), pushed.end());
            std::ranges::stable_sort(messages, {}, [](const Value& one) { return integer(field(one, "sendTime")); });
            for (const Value& message : messages) receiveNewChatMsg(message, mode);
        });
    for (const char* sending : {"sendMsgToPlayer", "sendMsgToUnion", "sendMsgToWorld", "sendMsgToSystem"})
        messagesMgr::registerNotify(sending, [](int64_t error, const Value&, auto*) {
            const std::map<int64_t, const char*> reasons{{CHAT_TOO_SOON, "主公说得太快了，请稍后再发"},
                                                         {NOT_A_FRIEND, "请先添加好友，才能进行私聊"},
                                                         {ERROR_KNOWN, "消息未能发送"}};
            if (!refused(error, reasons)) chatSentCallback();
        });
}
