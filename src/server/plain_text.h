// Whether a text from outside may be shown to others as a name.
#pragma once

// Well-formed UTF-8 of one letter or more and `mostLetters` at most, none of which is invisible or steers the writing.
bool isPlainText(std::string_view text, size_t mostLetters);
// The same without what would let a name look like another's: letters without ink, and blanks at its ends or side by
// side.
bool isPlainName(std::string_view text, size_t mostLetters);
