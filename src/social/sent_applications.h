// The applications for friendship that the player has sent, stored on this device. The setting "AddFriendInfo" contains
// records of 20 characters: id (8), state (1), time (10) and a comma.
#pragma once

constexpr int APPLICATION_SENT = 1;

struct SentApplication {
    int state = 0;
    int64_t time = 0;
};
SentApplication getAddFriendInfo(int64_t playerId);  // all zeros if the player wasn't sent an application
// Stores an application for friendship. Ids and states that don't fit into a record are ignored.
void setAddFriendInfo(int64_t playerId, int state);
// Deletes the applications that were sent before today.
void delAddFriendInfo();
