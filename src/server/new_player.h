// The records that every player has from the start.
#pragma once

#include "server/player.h"

class Server;
struct Login;

// Gives a new player their first hero, the dragon soul and their other first records.
void createPlayer(Server& server, ServerPlayer& player, const Login& login, int64_t worldBegan);
// Adds records that every player must have and this one lacks, for example because the tables have got new rows.
void completePlayer(Server& server, ServerPlayer& player, int64_t worldBegan);
