// Checks texts that players type. The word lists are in assets/words, one entry per line.
#pragma once

// True if the text contains a forbidden word. Such names and messages are refused.
bool CheckIsBadWords(const std::string& text);
// True if the text looks like advertising. Such messages get a warning below them.
bool CheckIsBadWords1(const std::string& text);
// True if the text contains emoji or other characters that the game's fonts lack.
bool CheckIsSpecialStr(const std::string& text);
