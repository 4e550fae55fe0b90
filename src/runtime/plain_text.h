// What others see of a text that somebody has chosen, and which names he may choose.
#pragma once

class TextField;

// As one reads it in one line: without invisible letters, and without blanks at its ends.
std::string readableText(std::string_view text);
// Well-formed UTF-8 of one letter or more and `mostLetters` at most, none of which is invisible or steers the writing.
bool isPlainText(std::string_view text, size_t mostLetters);

// ---- New names. Those that are in use already stay, whatever they look like.

struct NameRoom {
    int letters, width;  // a Chinese letter is as wide as two Latin ones
};
constexpr NameRoom PLAYER_NAME{21, 21}, UNION_NAME{14, 28};

// Why nobody may be called so from now on; empty if he may.
std::string whyNoName(const std::string& name, NameRoom room);
// Lets the player type no more than that into the field of a name.
void boundName(TextField& input, NameRoom room);
// What may stay of a name that was chosen elsewhere. Empty if that is nothing.
std::string madeName(const std::string& name, NameRoom room);
