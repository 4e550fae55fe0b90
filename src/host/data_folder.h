// The folder that holds what this player's device remembers: settings, the local database, identifiers.
#pragma once

// Absolute; without it the desktop's usual place for user data is taken. Settings are read anew from there.
void setDataFolder(const std::string& path);
const std::string& dataFolder();
// The path of a file in it, such as "localdata/local.data". Folders on the way are made. A name that leads out of the
// folder is refused with an empty path.
std::string dataPath(const std::string& name);
