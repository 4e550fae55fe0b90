#include "social/chat_screen.h"

#include "ui/features.h"

void ChatLayer_init(ChatMode) { showNotOpenYet(); }
