// The data folder holds what the game stores on this device: settings, the local database, identifiers.
#pragma once

// Chooses the data folder and loads the settings from it. Without this call, the desktop's usual folder for user data
// is used.
void setDataFolder(const std::string& path);
const std::string& dataFolder();
// Returns the path of a file in the data folder, such as "localdata/local.data", and creates missing folders. Returns
// "" if the name leads out of the data folder.
std::string dataPath(const std::string& name);
