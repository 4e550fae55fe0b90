// Converts saves of the game's first builds. These saves refer to rows of data tables that have changed since.
#pragma once

class ServerPlayer;

// Converts a player's save if one of the first builds has written it. Call this for each player who was loaded from
// disk.
void leaveFormerTables(ServerPlayer& player);
