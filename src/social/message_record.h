// The record of a private chat message.
#pragma once

#include "net/record.h"

enum MessageType {
    MSG_TYPE_NONE,
    MSG_TYPE_SEND_PLAYER,
    MSG_TYPE_SEND_UNION,
    MSG_TYPE_SEND_WORLD,
    MSG_TYPE_SEND_SYSTEM,
    MSG_TYPE_RECEIVE = 50,
    MSG_TYPE_RECEIVE_PLAYER,
    MSG_TYPE_RECEIVE_UNIO,
    MSG_TYPE_RECEIVE_WORLD,
    MSG_TYPE_RECEIVE_SYSTEM,
};
constexpr int64_t CHAT_TOO_SOON = -2;  // result code if a player sends a second message within five seconds

struct MessageRecord {
    std::string msgContent;
    int64_t msgType = 0, relevantId = 0, senderId = 0, sendTime = 0, UUID = 0;

    static constexpr UnitName UNIT{SYS_MESSAGESMGR, "mMessageMgr", "messagesMgr"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<MessageRecord>& keys);
};
