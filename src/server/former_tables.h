// Converts saves of the first builds, which count in rows of tables that have changed since.
#pragma once

class ServerPlayer;

// Call this for each player who was loaded from disk. It only changes players from such a save.
void leaveFormerTables(ServerPlayer& player);
