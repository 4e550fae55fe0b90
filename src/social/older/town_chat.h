// The town's chat window: world, union, private conversations and the system's news.
#pragma once

#include "social/chat_constants.h"

void gui0104Init(ChatMode channel = ChatModeWorld);
