// Long texts for players, from `assets/data/texts`: a number and a line; lines with the same number belong together.
#pragma once

// The lines of a number; none if there are none.
const std::vector<std::string>& textLines(const std::string& file, int64_t number);

// `__Str`: the text of a rule window, 1 to 10.
std::string ruleText(int number);
// The message of a number; "" where it has none.
std::string g_formatStrs(int number);
// Why a login or a registration was refused; "" for a code that has no text.
std::string LoginErrorInforTable(int64_t code);
// What the guide says at a step, a line at a time.
inline const std::vector<std::string>& DialogInfo(int64_t step) { return textLines("dialogue", step); }
