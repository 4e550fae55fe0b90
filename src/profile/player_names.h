// Names that the game proposes to a player who hasn't one yet.
#pragma once

// Surname and given name of two records of the name table.
std::string randomRecordName();
// A ship's name, for the older dialog.
std::string GetRandomName();
