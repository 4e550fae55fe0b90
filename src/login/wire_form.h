// What a game and a server must have in common: the numbers of messages, operations and record keys, and the tables.
#pragma once

#include "host/value.h"

// The form that a server sends with its version check: {operations, keys, digest, tables}. `operations` and `keys` are
// counts. They only grow from version to version, so they tell which build is older.
const Value& ownWireForm();
// A digest of the tables that hold rules and prices. It covers only the files that the game reads, and ignores line
// endings, trailing blanks and empty lines: editors and archives change those in copies of the same version.
std::string digestOfTables();
// Tells the player why their game doesn't fit the server that sent this answer to the version check; "" if it fits.
std::string misfitWith(const Value& answer);
