#include "runtime/plain_text.h"

#include "engine/lettering.h"

std::string readableText(std::string_view text) {
    std::u32string signs = signsOf(text);
    std::erase_if(signs, isInvisible);
    while (!signs.empty() && isBlank(signs.back())) signs.pop_back();
    signs.erase(signs.begin(), std::ranges::find_if_not(signs, isBlank));
    return textOf(signs);
}

bool isPlainText(std::string_view text, size_t mostLetters) {
    const std::u32string signs = signsOf(text);
    // Damaged or roundabout bytes read as letters that are written otherwise.
    return !signs.empty() && signs.size() <= mostLetters && textOf(signs) == text &&
           std::ranges::none_of(signs, isInvisible);
}

bool isPlainName(std::string_view text, size_t mostLetters) {
    return isPlainText(text, mostLetters) && readableText(text) == text && text.find("  ") == text.npos &&
           std::ranges::none_of(signsOf(text), [](char32_t sign) { return sign != ' ' && isBlank(sign); });
}
