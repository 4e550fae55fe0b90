// Renders and measures characters. The game uses LXGW WenKai Bold, and Noto Sans CJK for digits, Latin letters and
// missing characters. Titles use AR PL UKai.
#pragma once

#include "engine/label.h"
#include "engine/painter.h"

// The height of a line of text, as a multiple of the font's size.
constexpr double LINE_HEIGHT = 1.2;
constexpr double SMALLEST_TEXT = 7.5;  // the smallest font size that is easy to read, in points
// The distance from a line's lower edge to the characters' base line, as a multiple of the font's size. It centres the
// characters in the line.
constexpr double BASELINE = .22;

double glyphWidth(char32_t sign, Typeface face = Typeface::Text);

// A character as a white picture in the atlas. `pixels` is the font size. `edge` thickens the character all round by so
// many pixels.
struct GlyphPicture {
    Region region;
    // The place of the picture's lower left corner, in pixels from the character's start on the base line.
    int left = 0, bottom = 0;
};
GlyphPicture glyphPicture(char32_t sign, Typeface face, double pixels, double edge);

// Returns the characters of a UTF-8 text. Damaged bytes become U+FFFD.
std::u32string signsOf(std::string_view text);
std::string textOf(std::u32string_view signs);

// True for characters that show nothing: control characters, direction marks, characters of no width, and invalid
// codes.
bool isInvisible(char32_t sign);
bool isBlank(char32_t sign);  // true if the character is a space of any width

// A text as one SVG path with font size 1. It starts at {0, 0} on the base line. Pictures use it for their texts.
struct Lettering {
    std::string path;
    double width = 0;
};
Lettering letteringPath(std::string_view text);
