// Proposes names to players who don't have one yet, and checks new names.
#pragma once

class TextField;

// Returns a surname and a given name from two rows of the table of names.
std::string randomRecordName();
// Returns the name of a ship, for the match-3 mode's dialog.
std::string GetRandomName();

// Writes a proposed name into a text field. The field is cleared when the player taps it to type another name.
void proposeName(TextField& field, const std::string& name);

// Returns true if the player may send this name. If not, a message says why.
bool checkNewName(const std::string& name);
