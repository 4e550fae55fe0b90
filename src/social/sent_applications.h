// To whom the player has applied, as this device remembers it. The setting "AddFriendInfo" holds records of 20
// characters: id (8), state (1), time (10) and a comma.
#pragma once

constexpr int APPLICATION_SENT = 1;

struct SentApplication {
    int state = 0;
    int64_t time = 0;
};
SentApplication getAddFriendInfo(int64_t playerId);  // zeros for a player without a record
// An id or a state that doesn't fit into a record isn't written.
void setAddFriendInfo(int64_t playerId, int state);
// Forgets those of earlier days.
void delAddFriendInfo();
