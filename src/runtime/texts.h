// Long texts for players, from `assets/data/texts`. Each line there begins with a number; lines with the same number
// belong together.
#pragma once

// Returns the lines of a file that begin with `number`; an empty list if there are none.
const std::vector<std::string>& textLines(const std::string& file, int64_t number);

// Returns the text of a window with rules; `number` is 1 to 10.
std::string ruleText(int number);
// Returns message `number`, or "" if there is none.
std::string g_formatStrs(int number);
// Returns why a login or a registration was refused, "" if the code has no text.
std::string LoginErrorInforTable(int64_t code);
// Returns what is said at a step of the guide, which teaches new players, line by line.
inline const std::vector<std::string>& DialogInfo(int64_t step) { return textLines("dialogue", step); }
