// Checks whether a game and a server have the same format: the numbers of messages, operations and record keys, and the
// static tables.
#pragma once

#include "host/value.h"

// Returns the game's own format, as a server sends it with its version check: {operations, keys, digest, tables}.
// `operations` and `keys` are counts. They only grow from version to version, so they tell which version is older.
const Value& ownWireForm();
// Returns a digest of the static tables, which hold rules and prices. It covers only files that the game reads. It
// ignores line endings, trailing blanks and empty lines, because editors and archives change those in copies of the
// same version.
std::string digestOfTables();
// Returns a text that tells the player why their game doesn't match the server that sent this answer; "" if it matches.
std::string misfitWith(const Value& answer);
