// Fetches newer versions of the game's files into the data folder, from where they count before the installed ones.
//
// An update address holds `files.json`: a list of {"path", "size", "md5"}, with the files beside it.
#pragma once

// Bytes to fetch at the address; 0 if this device has it all, -1 if the list can't be read.
void checkForUpdate(const std::string& address, std::function<void(int64_t bytes)> answer);
// Fetches what the last check found. Each file is checked, and none counts before `useFetchedUpdate`.
void fetchUpdate(std::function<void(int64_t bytes)> progress, std::function<void(bool complete)> done);
// Uses what complete updates have brought. Called before tables are read, never under a running game.
void useFetchedUpdate();

// ---- Whatever a server sends stays with it: each has updates of its own, which serve only while it is played on.
constexpr const char* OWN_WORLD = "own";
// The server is known by its key, which has to sign its updates; one without a key ("") has none. An update after whose
// use no login has begun is dropped.
void useUpdatesOf(const std::string& server);
void keepUpdate();  // a login begins
// Removes all that updates have brought: the next start runs on the installed files.
void DeleteDownLoadResource();
