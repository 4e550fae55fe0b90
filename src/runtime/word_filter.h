// Checks of texts that players type. The word lists stand in assets/words, one entry a line.
#pragma once

// Names and messages with one of the forbidden words are refused.
bool CheckIsBadWords(const std::string& text);
// Messages that advertise get a warning below them.
bool CheckIsBadWords1(const std::string& text);
// Emoji and whatever else lies outside the characters that the game's lettering has.
bool CheckIsSpecialStr(const std::string& text);
