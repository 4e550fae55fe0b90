// Friendships between the player and others.
#pragma once

#include "server/player.h"

class Server;

// 0, or why not: 5 friends already, 11 the own list is full, 400 nobody has this id.
int64_t becomeFriends(Server& server, ServerPlayer& player, int64_t id);
