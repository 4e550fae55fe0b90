// The chat over the main screen: what the world says, and the system's news.
#pragma once

// It always opens on the world's channel.
void ChatLayer_init();

void loadChatScreen();
