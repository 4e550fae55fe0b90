// Small functions for texts: characters, versions, line breaks, splitting. All texts are UTF-8.
#pragma once

#include <charconv>

#include "engine/geometry.h"

class Node;

// ---- The characters of a text

// Returns how many bytes the character at a position has. A damaged byte counts as one character.
size_t characterLength(std::string_view text, size_t at);
std::vector<std::string> str2tab(const std::string& text);  // splits a text into its characters

struct CharacterCount {
    int all = 0, singleByte = 0, multiByte = 0;
    bool operator==(const CharacterCount&) const = default;
};
CharacterCount countStr(const std::string& text);

// Width of a Latin character in relation to the font size; other characters are twice as wide.
constexpr double fontWidth = 5. / 9;
// Joins characters to a text. A line break is put before each character that would exceed `width` points.
std::string tab2Str(const std::vector<std::string>& characters, double width = INFINITY, double fontSize = 0,
                    double scale = 1);

// ---- The packed client version: major × 100000000 + minor × 1000000 + patch × 1000 + build

std::string getDotNumberString(int64_t version);       // a version without its last part, such as "1.6.2"
std::string getTotalDotNumberString(int64_t version);  // a whole version, such as "1.6.2.3"
std::string getNoDotString(int64_t version);           // a version without dots, such as "1623"
std::string getBigVersionString(int64_t version);      // the first part of a version, such as "1"
// Removes the dots from a version: "1.2.3" gives "123". Works only if each part has one digit.
std::string getNormalVersionNumber(const std::string& version);

// ---- Converting numbers, and breaking a text into lines

// Converts a text to a number. Returns nothing unless the whole text is one number of that type.
template <class Number>
std::optional<Number> numberIn(std::string_view text) {
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

std::string plainNumber(double number);            // writes a number without trailing zeros, such as "1.2" or "3"
std::string getCommaNumberString(int64_t number);  // a number with commas, such as "1,234,567"
// Breaks a text into lines of `width` characters. A Latin character counts one half. `count`, if given, receives the
// number of characters.
std::string getAdaptStringWithLineWidth(const std::string& text, double width, int* count = nullptr);
int getTextLines(const std::string& text);
// Returns the text from its first "+" on, or the whole text if there is none.
std::string getNumPart(const std::string& text);

// ---- Splitting and checking texts

// Splits a text at each separator; keeps empty pieces.
std::vector<std::string> Split(const std::string& text, const std::string& separator);
// Splits a text at each of the characters in `separators`, and drops empty pieces.
std::vector<std::string> split(const std::string& text, const std::string& separators);
// Reads {"key":"value",…}, the form in which the device reports purchases. Any other text gives an empty table.
std::map<std::string, std::string> GetPayInfoTable(const std::string& text);
// Returns false if the text contains one of \ ' " ) ( = %
bool safeCheck(const std::string& text);

// ---- Texts of several colours

struct TextSegment {
    std::string text;
    Colour colour;
};

struct TextPlace {
    double fontSize = 12;
    double lineWidth = 20;    // length of a line in Chinese characters, which are as wide as the font size
    double lineSpacing = 14;  // distance between two lines in points
    Vec2 start;               // position of the first line
    Vec2 anchor{0, .5};
    int firstTag = 100;  // the labels' tags begin after this number
};
// Writes the segments one after another as labels into `parent`, in as many lines as they need. Returns the number of
// lines. Without a parent it only counts them.
int CeratAdvancedString(const std::vector<TextSegment>& segments, const TextPlace& place, Node* parent = nullptr);
