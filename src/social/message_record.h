// A private chat message.
#pragma once

#include "net/record.h"

struct MessageRecord {
    std::string msgContent;
    int64_t msgType = 0, relevantId = 0, senderId = 0, sendTime = 0, UUID = 0;

    static constexpr UnitName UNIT{SYS_MESSAGESMGR, "mMessageMgr", "messagesMgr"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<MessageRecord>& keys) {
        keys.registerKey("msgContent", &MessageRecord::msgContent);
        keys.registerKey("msgType", &MessageRecord::msgType);
        keys.registerKey("relevantId", &MessageRecord::relevantId);
        keys.registerKey("senderId", &MessageRecord::senderId);
        keys.registerKey("sendTime", &MessageRecord::sendTime);
        keys.registerKey("UUID", &MessageRecord::UUID);
    }
};
