// Downloads newer versions of the game's files into the data folder. They are used instead of the installed files.
//
// At the address of an update is `files.json`, a list of {"path", "size", "md5"}, and the files are beside it.
#pragma once

// Checks for an update. `answer` gets the bytes to download; 0 if this device has all files, -1 if the list can't be
// read.
void checkForUpdate(const std::string& address, std::function<void(int64_t bytes)> answer);
// Downloads the files that the last check found, and verifies each. They aren't used before `useFetchedUpdate`.
void fetchUpdate(std::function<void(int64_t bytes)> progress, std::function<void(bool complete)> done);
// Starts using complete updates. Call this before the static tables are read, never while the game runs.
void useFetchedUpdate();

// ---- Each server has its own updates, which are used only while the player plays on that server
constexpr const char* OWN_WORLD = "own";
// Uses only the updates of one server. `server` is the server's public key, with which it must sign its updates; "" for
// a server without a key, which can't have any. If no login begins after an update was first used, the update is
// deleted at the next start.
void useUpdatesOf(const std::string& server);
void keepUpdate();  // keeps the updates for good; called when a login begins, because the updates work then
// Deletes the updates of this server. The next start uses the installed files.
void DeleteDownLoadResource();
