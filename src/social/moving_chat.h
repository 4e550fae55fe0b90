// What waits to be shown in the main screen's rolling line. While nothing does, it shows hints.
#pragma once

#include "runtime/declared.h"
#include "social/chat_constants.h"
#include "social/notices.h"

struct MovingChat {
    struct Message {
        ChatMsgMode mode;
        std::string name, msg;
    };
    std::deque<Notice> notices;  // of the server; they come first
    std::deque<Message> chat;
};
inline Declared<MovingChat> MovingChatTable;
