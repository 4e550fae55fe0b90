// Where the game's own files stand: assets of the checkout, and what the build made of them.
#pragma once

// The path of a file below assets/, or of the one of that name that the build made (glyphs, music).
// `GAME_ASSETS` moves the folder; without it the folder that the build was made from is used.
std::string assetPath(const std::string& name);
// Newer versions of files, which an update has brought; they count before the others. "" for none.
extern std::string updatedAssets;
// The names of the files in a folder of the assets, sorted: the installed ones and those that an update has added.
std::vector<std::string> assetsIn(const std::string& folder, std::string_view ending);

// The whole file, or none.
std::optional<std::string> readFile(const std::string& path);
// Writes beside the file first, then puts it in its place, so a crash leaves the old or the new content whole.
bool writeFile(const std::string& path, std::string_view content);
