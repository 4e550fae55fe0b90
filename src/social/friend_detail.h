// One friend: who he is, his line-up, and what the player can do with him.
#pragma once

#include "host/value.h"

// Each takes the answer to `getFriendDetails`.
void showFriendDetail(const Value& details);
// Lets the player set his line-up, unless the friend has none, and then calls `fightWithFriend`.
void sparWithFriend(const Value& details);
void fightWithFriend(const Value& details);

// False, with a toast, once ten have gone today.
bool mayDeleteFriend();
void closeFriendDetail();

void loadFriendDetail();
