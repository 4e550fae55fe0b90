// Saves of the first builds count in rows of tables that have changed since.
#pragma once

class ServerPlayer;

// Brings such a player's counts up to date, once. True if there were any, and then they have to be stored at once.
bool leaveFormerTables(ServerPlayer& player);
