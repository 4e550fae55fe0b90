// Names that the game proposes to a player who hasn't one yet, and those that it takes from him.
#pragma once

// Surname and given name of two records of the name table.
std::string randomRecordName();
// A ship's name, for the older dialog.
std::string GetRandomName();

// Whether a name may be sent as the player's new one; if not, he is told why.
bool checkNewName(const std::string& name);
