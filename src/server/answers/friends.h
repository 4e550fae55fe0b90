// Friendships between players. Two real players who become friends get into each other's records, even if one of them
// is offline.
#pragma once

#include "server/player.h"
#include "social/friend_record.h"

class Server;
struct PlayerProfile;

// Makes two players friends. Returns 0, or the reason of a refusal: IS_YOUR_FRIEND_ALREADY, IS_YOUR_FRIEND_FULL,
// OTHERS_FRIENDS_FULL, or ERROR_INDEX if no such player exists.
int64_t becomeFriends(Server& server, ServerPlayer& player, int64_t id);
// Call this when `asked` has answered a friend request. The applicant may then send another one.
void applicationAnswered(Server& server, int64_t applicant, int64_t asked);
// Returns the entry with which a player appears in another player's list of friends.
FriendRecord friendRecord(Server& server, const PlayerProfile& profile);
