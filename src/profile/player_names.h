// Proposes names to players who don't have one yet, and checks new names.
#pragma once

// Returns a surname and a given name from two rows of the table of names.
std::string randomRecordName();
// Returns the name of a ship, for the match-3 mode's dialog.
std::string GetRandomName();

// Returns true if the player may send this name. If not, a message says why.
bool checkNewName(const std::string& name);
