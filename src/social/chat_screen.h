// The chat window of the main screen: the world's messages and the system's news.
#pragma once

// Opens the window on the world's channel.
void ChatLayer_init();

void loadChatScreen();
