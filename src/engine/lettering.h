// The game's lettering: LXGW WenKai Bold, with Noto Sans CJK for digits, Latin letters and what it lacks. Titles are
// set in AR PL UKai.
#pragma once

#include "engine/label.h"
#include "engine/painter.h"

// Widths and heights count in the font's size.
constexpr double LINE_HEIGHT = 1.2;
constexpr double SMALLEST_TEXT = 7.5;  // points; less is hard to read
constexpr double BASELINE = .22;       // above the line's lower edge; it centres the signs in the line

double glyphWidth(char32_t sign, Typeface face = Typeface::Text);

// A sign as a white picture in the atlas, at so many pixels and thickened all round by `edge` pixels.
struct GlyphPicture {
    Region region;
    int left = 0, bottom = 0;  // of the picture, from the pen's place on the base line, in pixels, upwards
};
GlyphPicture glyphPicture(char32_t sign, Typeface face, double pixels, double edge);

// The signs of a UTF-8 text; damaged bytes read as U+FFFD.
std::u32string signsOf(std::string_view text);
std::string textOf(std::u32string_view signs);

// Control letters, marks of direction and of no width, and what is no letter at all: nobody sees them.
bool isInvisible(char32_t sign);
bool isBlank(char32_t sign);  // of whatever width

// Words as one SVG path of font size 1, the pen from {0, 0} on the base line: for words in pictures.
struct Lettering {
    std::string path;
    double width = 0;
};
Lettering letteringPath(std::string_view text);
