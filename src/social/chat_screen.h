// The chat: its channels, and the line to write in.
#pragma once

#include "social/chat_constants.h"

void ChatLayer_init(ChatMode channel = ChatModeWorld);
