// Converts saves of older builds, whose data tables had other rows or prices.
#pragma once

class ServerPlayer;

// Converts a player's save if an older build has written it. Call this for each player who was created or loaded from
// disk.
void leaveFormerTables(ServerPlayer& player);
