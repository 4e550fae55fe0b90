// Finds the game's own files: those in `assets`, those that the build made, and those from updates. Also reads and
// writes whole files.
#pragma once

// Returns the path of a file in assets/, or of a file that the build made, such as glyphs and music. The environment
// variable `GAME_ASSETS` names another assets folder.
std::string assetPath(const std::string& name);
// The folder with files from an update, which replace the installed ones; "" if there is none.
extern std::string updatedAssets;
// Returns the sorted names of the files in an assets folder, including files that an update has added.
std::vector<std::string> assetsIn(const std::string& folder, std::string_view ending);

// Returns the content of a file; none if it can't be read.
std::optional<std::string> readFile(const std::string& path);
// Writes a new file beside the old one and then renames it, so after a crash the file has either its old or its new
// content.
bool writeFile(const std::string& path, std::string_view content);
