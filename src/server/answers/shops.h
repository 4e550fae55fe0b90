// The goods that the shops offer. Each shop has a number and several places. A place offers one row of the `Shop`
// table, and is stored as a timed event.
#pragma once

#include "server/player.h"

class Server;

constexpr int SHOPS = 8;
constexpr int64_t shopEvent(int shop) { return 30000 + 1000 * shop; }

// Puts new goods on the places of a shop. Heroes whom the player can still recruit for free stay.
void renewShop(Server& server, ServerPlayer& player, int shop);
// True if a shop's renewal hour has passed since its last renewal.
bool shopIsDue(ServerPlayer& player, int shop);
