// The files that hold the players' settings. A friend's server decides how many settings its players have, for example
// by naming dungeons. So each server has a file of its own in the folder "servers". All other settings are in
// "settings.json", which each start of the game reads.
#pragma once

#include "host/settings.h"

// Returns the settings to which a key belongs. The key must have its prefix (`UserDefault::resetKey`).
Settings& settingsWith(const std::string& key);
// Writes all changed settings to the disk.
void flushSettings();

// Moves the settings of players on friends' servers from "settings.json", where earlier versions kept them, into the
// servers' files.
void moveServersSettings();
