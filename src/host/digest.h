// Digests and the identifiers made of them, as the servers expect them.
#pragma once

// The MD5 of a text, as 32 hex digits. It tells contents apart and protects nothing.
std::string GetMD5(std::string_view text);
// An identifier of 36 characters that always follows from the same text: an account's id from its name.
std::string getUUIDString(std::string_view text);
