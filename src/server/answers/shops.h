// Stock of the numbered shops. Each place is a timed event that holds a row of the `Shop` table.
#pragma once

#include "server/player.h"

class Server;

constexpr int SHOPS = 8;
constexpr int64_t shopEvent(int shop) { return 30000 + 1000 * shop; }

// Fills all places of a shop anew.
void renewShop(Server& server, ServerPlayer& player, int shop);
// True once a renewal hour has passed since the last one.
bool shopIsDue(ServerPlayer& player, int shop);
