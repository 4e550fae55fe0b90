#include "server/plain_text.h"

#include "runtime/text.h"

namespace {
// Control letters, marks of direction and of no width, halves of surrogate pairs, and what lies behind Unicode.
constexpr std::pair<char32_t, char32_t> UNFIT[] = {{0, 0x1f},        {0x7f, 0x9f},        {0x200b, 0x200f},
                                                   {0x2028, 0x202e}, {0x2060, 0x206f},    {0xd800, 0xdfff},
                                                   {0xfeff, 0xfeff}, {0x110000, 0x1fffff}};

bool isPlainLetter(std::string_view bytes) {
    constexpr char32_t LEAST[] = {0, 0x80, 0x800, 0x10000};  // each letter has one spelling, its shortest
    char32_t letter = static_cast<unsigned char>(bytes[0]);
    if (bytes.size() > 1) letter &= 0x7fu >> bytes.size();
    else if (letter >= 0x80) return false;
    for (char byte : bytes.substr(1)) letter = letter << 6 | char32_t(byte & 0x3f);
    return letter >= LEAST[bytes.size() - 1] &&
           std::ranges::none_of(UNFIT, [&](auto& range) { return letter >= range.first && letter <= range.second; });
}
}  // namespace

bool isPlainText(std::string_view text, size_t mostLetters) {
    for (size_t at = 0, letters = 0, length; at < text.size(); at += length) {
        length = characterLength(text, at);
        if (++letters > mostLetters || !isPlainLetter(text.substr(at, length))) return false;
    }
    return !text.empty();
}
