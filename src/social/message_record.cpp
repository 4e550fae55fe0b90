#include "social/message_record.h"

void MessageRecord::registerKeys(Keys<MessageRecord>& keys) {
    keys.registerKey("msgContent", &MessageRecord::msgContent);
    keys.registerKey("msgType", &MessageRecord::msgType);
    keys.registerKey("relevantId", &MessageRecord::relevantId);
    keys.registerKey("senderId", &MessageRecord::senderId);
    keys.registerKey("sendTime", &MessageRecord::sendTime);
    keys.registerKey("UUID", &MessageRecord::UUID);
}
