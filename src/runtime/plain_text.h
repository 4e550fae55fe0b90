// Rules for texts that players choose: what others see of them, and which names are allowed.
#pragma once

class TextField;

// Returns the text without invisible characters, and without spaces at its beginning and end.
std::string readableText(std::string_view text);
// True for valid UTF-8 of 1 to `mostLetters` characters without any invisible or control characters.
bool isPlainText(std::string_view text, size_t mostLetters);

// ---- New names. Names that are already in use stay valid, whatever they contain.

struct NameRoom {
    // The most characters of a name, and its greatest width. A Chinese character is as wide as two Latin letters.
    int letters, width;
};
constexpr NameRoom PLAYER_NAME{21, 21}, UNION_NAME{14, 28};

// Returns the reason why a new name isn't allowed, in Chinese; empty if it is allowed.
std::string whyNoName(const std::string& name, NameRoom room);
// Limits what the player can type into a name's text field.
void boundName(TextField& input, NameRoom room);
// Returns the allowed part of a name that was chosen elsewhere; empty if nothing is left.
std::string madeName(const std::string& name, NameRoom room);
