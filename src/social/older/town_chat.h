// The chat window of the town, with the world, the union, private talks and the system's news.
#pragma once

#include "social/chat_constants.h"

void gui0104Init(ChatMode channel = ChatModeWorld);
