// What others see of a text from outside, and whether it may be shown to them.
#pragma once

// As one reads it in one line: without invisible letters, and without blanks at its ends.
std::string readableText(std::string_view text);
// Well-formed UTF-8 of one letter or more and `mostLetters` at most, none of which is invisible or steers the writing.
bool isPlainText(std::string_view text, size_t mostLetters);

// The same without what would let a name look like another's: letters without ink, and blanks at its ends or side by
// side.
bool isPlainName(std::string_view text, size_t mostLetters);
