// The window of a private talk with one friend.
#pragma once

// An open one makes room.
void gui4002Init(int64_t playerId, const std::string& playerName);
// Opens it if the server allows private talks and the player is a friend; says why not otherwise.
void writeToFriend(int64_t playerId);

void loadPrivateChat();
