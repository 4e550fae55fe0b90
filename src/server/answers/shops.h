// The stock of the numbered shops. Each place of a shop is a timed event that holds a row of the `Shop` table.
#pragma once

#include "server/player.h"

class Server;

constexpr int SHOPS = 8;
constexpr int64_t shopEvent(int shop) { return 30000 + 1000 * shop; }

// Puts new goods on all places of a shop.
void renewShop(Server& server, ServerPlayer& player, int shop);
// True if a shop's renewal hour has passed since its last renewal.
bool shopIsDue(ServerPlayer& player, int shop);
