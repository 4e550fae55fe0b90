// The game's name from `assets/name.txt`. Layouts, pictures and texts contain "{game}" in its place.
#pragma once

const std::string& gameName();
std::string withGameName(std::string text);
