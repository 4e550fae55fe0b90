// The window of a friend: level and line-up, and what the player can do.
#pragma once

#include "host/value.h"

// Opens the window of a friend. `details` is the server's answer to `getFriendDetails`, here and in the functions
// below.
void showFriendDetail(const Value& details);
// Opens the line-up for a friendly fight, unless the friend has no heroes, and then calls `fightWithFriend`.
void sparWithFriend(const Value& details);
void fightWithFriend(const Value& details);

// Returns false and shows a toast if the player has already deleted ten friends today.
bool mayDeleteFriend();
void closeFriendDetail();

void loadFriendDetail();
