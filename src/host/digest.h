// Computes digests and the identifiers that are made from them.
#pragma once

// Returns the MD5 digest of a text as 32 hex digits. Use it only to compare contents, because it isn't secure.
std::string GetMD5(std::string_view text);
// Returns an identifier of 36 characters that is always the same for the same text. An account's id is made from its
// name this way.
std::string getUUIDString(std::string_view text);
