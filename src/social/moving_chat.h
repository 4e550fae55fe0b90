// The chat messages and notices that wait for the main screen's line of news. While none are waiting, the line shows
// hints.
#pragma once

#include "runtime/declared.h"
#include "social/chat_constants.h"
#include "social/notices.h"

struct MovingChat {
    struct Message {
        ChatMsgMode mode;
        std::string name, msg;
    };
    std::deque<Notice> notices;  // notices of the server, which are shown first
    std::deque<Message> chat;
};
inline Declared<MovingChat> MovingChatTable;
