// The records that every player has from the start.
#pragma once

#include "server/player.h"

class Server;
struct Login;

// Gives a new player his first hero, the dragon soul and his other first records.
void createPlayer(Server& server, ServerPlayer& player, const Login& login, int64_t worldBegan);
// Adds what every player must have and this one lacks, such as records for rows that the tables have gained.
void completePlayer(Server& server, ServerPlayer& player, int64_t worldBegan);
