// The game's name. It is written once, in `assets/name.txt`; layouts, pictures and texts say "{game}".
#pragma once

const std::string& gameName();
std::string withGameName(std::string text);
