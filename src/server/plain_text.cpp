#include "server/plain_text.h"

#include <span>

#include "runtime/text.h"

namespace {
using Ranges = std::span<const std::pair<char32_t, char32_t>>;

// Control letters, marks of direction and of no width, halves of surrogate pairs, and what lies behind Unicode.
constexpr std::pair<char32_t, char32_t> UNFIT[] = {{0, 0x1f},        {0x7f, 0x9f},        {0x200b, 0x200f},
                                                   {0x2028, 0x202e}, {0x2060, 0x206f},    {0xd800, 0xdfff},
                                                   {0xfeff, 0xfeff}, {0x110000, 0x1fffff}};
// Blanks but the usual one, fillers, and marks that only change the letter before them.
constexpr std::pair<char32_t, char32_t> WITHOUT_INK[] = {
    {0xa0, 0xa0},     {0xad, 0xad},     {0x34f, 0x34f},   {0x115f, 0x1160}, {0x1680, 0x1680},  {0x17b4, 0x17b5},
    {0x180b, 0x180f}, {0x2000, 0x200a}, {0x202f, 0x202f}, {0x205f, 0x205f}, {0x2800, 0x2800},  {0x3000, 0x3000},
    {0x3164, 0x3164}, {0xfe00, 0xfe0f}, {0xffa0, 0xffa0}, {0xfff0, 0xfffb}, {0xe0000, 0xe0fff}};

bool isPlainLetter(std::string_view bytes, Ranges unfit) {
    constexpr char32_t LEAST[] = {0, 0x80, 0x800, 0x10000};  // each letter has one spelling, its shortest
    char32_t letter = static_cast<unsigned char>(bytes[0]);
    if (bytes.size() > 1) letter &= 0x7fu >> bytes.size();
    else if (letter >= 0x80) return false;
    for (char byte : bytes.substr(1)) letter = letter << 6 | char32_t(byte & 0x3f);
    return letter >= LEAST[bytes.size() - 1] &&
           std::ranges::none_of(unfit, [&](auto& range) { return letter >= range.first && letter <= range.second; });
}

bool areLetters(std::string_view text, size_t most, Ranges unfit) {
    for (size_t at = 0, letters = 0, length; at < text.size(); at += length) {
        length = characterLength(text, at);
        if (++letters > most || !isPlainLetter(text.substr(at, length), unfit)) return false;
    }
    return !text.empty();
}
}  // namespace

bool isPlainText(std::string_view text, size_t mostLetters) { return areLetters(text, mostLetters, UNFIT); }

bool isPlainName(std::string_view text, size_t mostLetters) {
    return isPlainText(text, mostLetters) && areLetters(text, mostLetters, WITHOUT_INK) && text.front() != ' ' &&
           text.back() != ' ' && text.find("  ") == std::string_view::npos;
}
