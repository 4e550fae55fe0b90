// The window of a private conversation with a friend.
#pragma once

// Opens the window; an open one is replaced.
void gui4002Init(int64_t playerId, const std::string& playerName);
// Opens the window if the server allows private messages and the player is a friend. Otherwise says why not.
void writeToFriend(int64_t playerId);

void loadPrivateChat();
