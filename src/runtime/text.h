// Small operations on texts: numbers, versions, breaking and cutting. All texts are UTF-8.
#pragma once

#include <charconv>

#include "engine/geometry.h"

class Node;

// ---- Characters

// The bytes of the character that begins at a place; a damaged byte counts as one character.
size_t characterLength(std::string_view text, size_t at);
std::vector<std::string> str2tab(const std::string& text);  // its characters

struct CharacterCount {
    int all = 0, singleByte = 0, multiByte = 0;
    bool operator==(const CharacterCount&) const = default;
};
CharacterCount countStr(const std::string& text);

constexpr double fontWidth = 5. / 9;  // of a Latin character, as a part of the font size; any other is twice as wide
// Joins characters, with a line break in front of each one that passes `width` points. Without a width: one line.
std::string tab2Str(const std::vector<std::string>& characters, double width = INFINITY, double fontSize = 0,
                    double scale = 1);

// ---- The packed client version: major × 100000000 + minor × 1000000 + patch × 1000 + build

std::string getDotNumberString(int64_t version);                 // "1.6.2"
std::string getTotalDotNumberString(int64_t version);            // "1.6.2.3"
std::string getNoDotString(int64_t version);                     // "1623"
std::string getBigVersionString(int64_t version);                // "1"
std::string getNormalVersionNumber(const std::string& version);  // "123" of "1.2.3": for parts of one digit

// ---- Numbers and lines

// None unless the whole text is one number of that type.
template <class Number>
std::optional<Number> numberIn(std::string_view text) {
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

std::string plainNumber(double number);            // without zeros at its end: "1.2", "3"
std::string getCommaNumberString(int64_t number);  // "1,234,567"
// Breaks a text whenever a line has reached `width`: a Latin character counts one half, any other 1. `count`, if given,
// gets the number of characters.
std::string getAdaptStringWithLineWidth(const std::string& text, double width, int* count = nullptr);
int getTextLines(const std::string& text);
// From the first "+" on; the whole text where there is none.
std::string getNumPart(const std::string& text);

// ---- Splitting and checking

std::vector<std::string> Split(const std::string& text, const std::string& separator);  // with empty pieces
std::vector<std::string> split(const std::string& text,
                               const std::string& separators);  // without; any of the characters separates
// What the host hands over as {"key":"value",…}. Anything else gives no entries.
std::map<std::string, std::string> GetPayInfoTable(const std::string& text);
// False for a text with one of \ ' " ) ( = %
bool safeCheck(const std::string& text);

// ---- Texts of several colours

struct TextSegment {
    std::string text;
    Colour colour;
};

struct TextPlace {
    double fontSize = 12;
    double lineWidth = 20;    // in widths of a Chinese character
    double lineSpacing = 14;  // in points
    Vec2 start;               // of the first line
    Vec2 anchor{0, .5};
    int firstTag = 100;  // the labels count up from the one behind it
};
// Lays the segments out one behind the other as labels of `parent`, in as many lines as they need, and returns their
// number. Without a parent it only counts.
int CeratAdvancedString(const std::vector<TextSegment>& segments, const TextPlace& place, Node* parent = nullptr);
