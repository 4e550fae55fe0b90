// The data folder holds what the game stores on this device: settings, the local database, identifiers.
#pragma once

// Chooses the data folder and loads the settings from it. Without this call, the desktop's usual folder for user data
// is used.
void setDataFolder(const std::string& path);
const std::string& dataFolder();
// Returns the path of a file in the data folder, such as "localdata/local.data", and creates missing folders. Returns
// "" if the name leads out of the data folder.
std::string dataPath(const std::string& name);

// Deletes a file or folder of the data folder if it takes more than so many megabytes of the disk. Call this for files
// whose size a server decides, because a friend's server may mean harm. The game must be able to get them again.
void deleteIfLarge(const std::string& name, int64_t megabytes);
constexpr int64_t DISK_BLOCK = 4096;   // the bytes that even an empty file or folder takes
constexpr int64_t MOST_PICTURES = 64;  // the most megabytes of pictures from servers, which are in "WeChatHead"
