#include "social/chat_store.h"

#include "host/log.h"
#include "runtime/game_clock.h"
#include "runtime/word_filter.h"
#include "social/messages_mgr.h"
#include "social/moving_chat.h"
#include "social/social_mgr.h"

namespace {

Declared<std::deque<ChatMessagePtr>> allChatMsgTable;  // all messages, sorted by `sendTime`
Declared<std::vector<int64_t>> chatModePrivatePlayerIdTable;

// Inserts a message. If its channel is full, the channel's oldest message is deleted.
void insertOneChatMsg(const ChatMessagePtr& message) {
    auto& all = *allChatMsgTable;
    all.insert(std::ranges::upper_bound(all, message->sendTime, {}, &ChatMessage::sendTime), message);
    if (std::ranges::count(all, message->mode, &ChatMessage::mode) > ChatModeShowMsgMaxCount)
        all.erase(std::ranges::find(all, message->mode, &ChatMessage::mode));
}

ChatMessagePtr pushedMessage(const Value& pushed, ChatMsgMode mode) {
    auto message = std::make_shared<ChatMessage>(ChatMessage{.mode = mode});
    message->UUID = integer(field(pushed, "UUID"));
    message->sendTime = integer(field(pushed, "sendTime"), gameTime());
    message->playerId = integer(field(pushed, "senderId"));
    message->playerName = text(field(pushed, "senderName"), "玩家名字不能是空");
    message->faceImage = integer(field(pushed, "senderFaceImage"), 1);
    message->VipLevel = integer(field(pushed, "senderLevel"));
    message->unionId = integer(field(pushed, "unionId"));
    message->unionName = text(field(pushed, "unionName"));
    if (message->unionName.empty()) message->unionName = "无";
    return message;
}

void receiveSystemMessage(const ChatMessagePtr& message, const Value& pushed) {
    constexpr int64_t STILL_NEWS = 600, MOST_REPEATS = 10;
    const Value& id = field(pushed, "noticeId");
    message->content =
        id.is_null() ? noticeRuns(field(pushed, "msgContent")) : receiveNotice(integer(id), field(pushed, "data"));
    if (message->content.empty())
        return dlog("chatMsg.content is 空表,可能该NoticeID客户端未定义 chatMsg.NoticeID :%lld",
                    (long long)integer(id));
    const int64_t age = gameTime() - message->sendTime;
    if (age > STILL_NEWS) dlog("超过10分钟前的系统消息不显示跑马公告 t :%lld", (long long)age);
    for (int64_t n = std::min(integer(field(pushed, "count"), 1), MOST_REPEATS); n > 0; --n) {
        insertOneChatMsg(message);
        if (age <= STILL_NEWS) queueNotice(message->content);
    }
}

// Stores a player's message, and shows it in the main screen's line of news. That line shows one entry every ten
// seconds, so further messages are dropped there.
void receiveSpokenMessage(const ChatMessagePtr& message, const std::string& words) {
    constexpr size_t MOST_WAITING = 2;
    if (words.empty()) return logwarn("消息错误");
    message->content = {{words, WHITE}};
    message->advertises = CheckIsBadWords1(words);
    insertOneChatMsg(message);
    auto& waiting = MovingChatTable->chat;
    waiting.push_back({message->mode, message->playerName, words});
    if (waiting.size() > MOST_WAITING) waiting.pop_front();
}

}  // namespace

void receiveNewChatMsg(const Value& pushed, ChatMsgMode mode) {
    if (!pushed.is_object()) return logwarn("this chatMsg is error!");
    const ChatMessagePtr message = pushedMessage(pushed, mode);
    if (message->UUID && std::ranges::count(*allChatMsgTable, message->UUID, &ChatMessage::UUID) > 0) return;
    if (mode == ChatMsgModeSystem) receiveSystemMessage(message, pushed);
    else receiveSpokenMessage(message, text(field(pushed, "msgContent")));
}

std::vector<ChatMessagePtr> getChatMsgTableByMode(const std::vector<ChatMsgMode>& modes) {
    std::vector<ChatMessagePtr> chosen;
    for (const ChatMessagePtr& message : *allChatMsgTable)
        if (std::ranges::count(modes, message->mode) > 0) chosen.push_back(message);
    return chosen;
}

void resetMsgMgrTable() { allChatMsgTable->clear(); }

// ---- Private conversations

std::vector<ChatPartner> getPrivateChatPartners() {
    std::vector<ChatPartner> partners;
    for (auto& [id, record] : GetSocialMgr().units)
        if (GetMessageMgr().getPlayerUnreadMsgs(id) > 0) {
            partners.push_back({id, true});
            chatModePrivatePlayerIdTableAddPlayerId(id);
        }
    for (int64_t id : *chatModePrivatePlayerIdTable)
        if (std::ranges::count(partners, id, &ChatPartner::playerId) == 0) partners.push_back({id, false});
    return partners;
}

void chatModePrivatePlayerIdTableAddPlayerId(int64_t playerId) {
    if (std::ranges::count(*chatModePrivatePlayerIdTable, playerId) == 0)
        chatModePrivatePlayerIdTable->push_back(playerId);
}

void chatModePrivatePlayerIdTableRemovePlayerId(int64_t playerId) {
    std::erase(*chatModePrivatePlayerIdTable, playerId);
}
