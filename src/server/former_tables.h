// Saves of the first builds count in rows of tables that have changed since.
#pragma once

class ServerPlayer;

// Brings such a player's counts up to date when he has been read.
void leaveFormerTables(ServerPlayer& player);
