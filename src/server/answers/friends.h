// Friendships. One between real players is written to the records of both, also of one who is away.
#pragma once

#include "server/player.h"
#include "social/friend_record.h"

class Server;
struct PlayerProfile;

// 0, or why not: IS_YOUR_FRIEND_ALREADY, IS_YOUR_FRIEND_FULL, OTHERS_FRIENDS_FULL, ERROR_INDEX for nobody.
int64_t becomeFriends(Server& server, ServerPlayer& player, int64_t id);
// The applicant may apply again.
void applicationAnswered(Server& server, int64_t applicant, int64_t asked);
// A player as friend lists show him.
FriendRecord friendRecord(Server& server, const PlayerProfile& profile);
